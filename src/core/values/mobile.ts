/** A mainland mobile number: eleven digits, beginning with 13 to 19. */
export const isMobile = (text: string): boolean => /^1[3-9][0-9]{9}$/.test(text)

/** What every form says when `isMobile` fails. */
export const invalidMobileText = '手机号码有误，请重填'

/** Masks the middle of an 11-character number. Any other value is shown unchanged. */
export function hidePhoneNumber(number: string | number = ''): string {
  const text = String(number)
  return text.length === 11 ? `${text.slice(0, 3)}****${text.slice(-4)}` : text
}
