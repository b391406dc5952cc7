/** Writes a page, with whatever is put into it as plain text. */
export function html(parts: TemplateStringsArray, ...values: (string | number)[]): string {
  const escaped = values.map((value) =>
    String(value).replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`),
  )
  return String.raw({ raw: parts }, ...escaped)
}
