/** Puts a number into the phone's dialler; a computer offers what it has for calls. */
export const phoneCall = (number: string): void =>
  location.assign(`tel:${encodeURIComponent(number.replace(/\s/g, ''))}`)
