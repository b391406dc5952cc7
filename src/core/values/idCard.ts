/** An 18-character ID-card number with a plausible region and date. The check digit isn't computed. */
export const isIdNumber = (text: string): boolean =>
  /^([1-6][1-9]|50)\d{4}(18|19|20)\d{2}(0[1-9]|1[0-2])([0-2][1-9]|10|20|30|31)\d{3}[0-9Xx]$/.test(
    text,
  )

/** Masks the date of birth in an 18-character number. Any other value is shown unchanged. */
export const hideIdNumber = (text = ''): string =>
  text.length === 18 ? `${text.slice(0, 6)}********${text.slice(-4)}` : text
