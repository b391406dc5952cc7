/** Opens the dialler with a number; on a computer, the default app for calls. */
export const phoneCall = (number: string): void =>
  location.assign(`tel:${encodeURIComponent(number.replace(/\s/g, ''))}`)
