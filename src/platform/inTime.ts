/** Rejects when the work takes longer than `limit` milliseconds. The work itself goes on. */
export const inTime = <T>(work: Promise<T>, limit: number): Promise<T> =>
  Promise.race([
    work,
    new Promise<never>((_, reject) =>
      setTimeout(() => reject(new Error(`No result after ${limit} ms`)), limit),
    ),
  ])
