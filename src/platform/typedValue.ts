/**
 * A typed or pasted code, such as a barcode, without the full-width characters and "。" of Chinese
 * input methods. A blank or a hyphen may be part of the code.
 */
export const typedCode = (text: string): string =>
  text
    .replace(/[！-～]/g, (wide) => String.fromCharCode(wide.charCodeAt(0) - 0xfee0))
    .replace(/[。｡]/g, '.')
    .replace(/\u3000/g, ' ')

/**
 * A typed or pasted number or e-mail address as the server reads it. Some keyboards add a blank after
 * a suggestion, and copied mobile numbers come with blanks, invisible marks, hyphens and "+86".
 */
export const typedValue = (text: string): string =>
  typedCode(text)
    .replace(/[\s\p{Cf}]/gu, '')
    .replace(/^(?:\+86-?)?(1[3-9]\d)-?(\d{4})-?(\d{4})$/, '$1$2$3')
