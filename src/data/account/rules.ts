const kinds = [/[A-Z]/, /[a-z]/, /[0-9]/, /[!-/:-?[-`{-~]/]

/**
 * What the app accepts as a new password: ASCII letters, digits and punctuation without "@" and
 * blanks, at least eight of them and of three kinds.
 */
export const isStrongPassword = (text: string): boolean =>
  /^[!-?A-~]{8,}$/.test(text) && kinds.filter((kind) => kind.test(text)).length >= 3

/**
 * The rule for mail passwords: at least eight characters of any kind, with one of the listed
 * symbols and one letter or digit.
 */
export const isMailPassword = (text: string): boolean =>
  /^.{8,}$/.test(text) && /[@.!#$%^&*()]/.test(text) && /[A-Za-z0-9]/.test(text)

export const passwordHint =
  '密码要求：数字，大小写字母，特殊字符，至少三种以上类型，长度不低于8位。'

export const agreementMissing = '请先勾选隐私协议'
