/**
 * A typed or pasted number as the server reads it. Chinese input methods write full-width digits and
 * "。", and copied mobile numbers come with blanks, invisible marks, hyphens and "+86".
 */
export const typedNumber = (text: string): string =>
  text
    .replace(/[！-～]/g, (wide) => String.fromCharCode(wide.charCodeAt(0) - 0xfee0))
    .replace(/[。｡]/g, '.')
    .replace(/[\s\p{Cf}]/gu, '')
    .replace(/^(?:\+86-?)?(1[3-9]\d)-?(\d{4})-?(\d{4})$/, '$1$2$3')
