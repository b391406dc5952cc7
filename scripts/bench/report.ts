export function median(values: number[]): number {
  return values.toSorted((a, b) => a - b)[values.length >> 1] ?? NaN
}

/** Runs the cases in turn, so that a change in the machine's load affects them alike. */
export async function interleave<Name extends string, Result>(
  rounds: number,
  cases: Record<Name, (() => Promise<Result>) | undefined>,
): Promise<Record<Name, Result[]>> {
  const results = {} as Record<Name, Result[]>
  for (let round = 0; round < rounds; round++) {
    for (const name of Object.keys(cases) as Name[]) {
      const run = cases[name]
      if (run) results[name] = [...(results[name] ?? []), await run()]
    }
  }
  return results
}

/** Prints one figure. A target is an upper limit. */
export function report(
  name: string,
  value: number,
  { unit = '×', target, detail = '' }: { unit?: string; target?: number; detail?: string },
): void {
  const figure = `${value.toFixed(unit === '×' ? 2 : 0)} ${unit}`
  const verdict = target ? `${value <= target ? 'meets' : 'MISSES'} ${target} ${unit}` : ''
  console.log(`${name.padEnd(46)}${figure.padStart(9)}  ${verdict.padEnd(15)}${detail}`)
}

/** Prints the median of the ratios within each round. */
export function reportRatio(name: string, times: number[], base: number[], target?: number): void {
  const ratio = median(times.map((time, round) => time / (base[round] ?? NaN)))
  const detail = `${median(times).toFixed(0)} ms against ${median(base).toFixed(0)} ms`
  report(name, ratio, { target, detail })
}
