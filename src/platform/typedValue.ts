/**
 * A typed or pasted number, e-mail address or code as the server reads it. Chinese input methods write
 * full-width characters and "。", some keyboards add a blank after a suggestion, and copied mobile
 * numbers come with blanks, invisible marks, hyphens and "+86".
 */
export const typedValue = (text: string): string =>
  text
    .replace(/[！-～]/g, (wide) => String.fromCharCode(wide.charCodeAt(0) - 0xfee0))
    .replace(/[。｡]/g, '.')
    .replace(/[\s\p{Cf}]/gu, '')
    .replace(/^(?:\+86-?)?(1[3-9]\d)-?(\d{4})-?(\d{4})$/, '$1$2$3')
