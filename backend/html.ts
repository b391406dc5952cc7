/** Builds HTML, escaping all interpolated values. */
export function html(parts: TemplateStringsArray, ...values: (string | number)[]): string {
  const escaped = values.map((value) =>
    String(value).replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`),
  )
  return String.raw({ raw: parts }, ...escaped)
}
