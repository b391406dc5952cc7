/** Opens the dialler with a number; on a computer, the default app for calls. */
export const phoneCall = (number: number | string): void =>
  location.assign(`tel:${encodeURIComponent(String(number).replace(/\s/g, ''))}`)
