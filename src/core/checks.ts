import { textOf } from './values'

type Text = string | null | undefined

const isBlank = (text: Text) => !textOf(text).trim()

export const checkStr = (text: Text) => /[~#$^&={}'[\]<>/?…—？`|]/.test(textOf(text))
export const checkStrNoPunc = (text: Text) => /[~!@#$%^&_+<>?:"{},./;'[\]`]/.test(textOf(text))

export const isFloat = (text: Text) => /^[-+]?\d*(\.\d+)?$/.test(textOf(text).trim())
export const isNumeric = (text: Text | number) => /^[-+]?(?:\d+(?:\.\d*)?|\.\d+)$/.test(textOf(text))
/** An amount with two decimals at most. Only mode 0 refuses a minus. */
export const checkMoney = (text: Text, mode: number) =>
  (mode ? /^-?(?:0|[1-9]\d*)(?:\.\d{1,2})?$/ : /^(?:0|[1-9]\d*)(?:\.\d{1,2})?$/).test(textOf(text))

/** A letter, the time to the second and three digits. Some numbers carry month and day again in place of the day. */
const payNo =
  /^[A-Z](?:19|20)\d\d(?:0[1-9]|1[0-2])(?:0[1-9]|[12]\d|3[01]|(?:0[13578]|1[02])(?:0[1-9]|[12]\d|3[01])|(?:0[469]|11)(?:0[1-9]|[12]\d|30)|02(?:0[1-9]|1\d|2[0-8]))(?:[01]\d|2[0-3])[0-5]\d[0-5]\d\d{3}$/
export const checkPayNo = (text: Text) => payNo.test(textOf(text))

export const isMobilePhone = (text: Text) => /^(?:\(\+86\)|\+?86)?1[3-9]\d{9}$/.test(textOf(text))
export const mobileVer = (text: Text) => /^(?:1[3-9]\d)+\d{8}$/.test(textOf(text))
export const phoneVer = (text: Text) => /^0\d{2,3}-?\d{7,8}$/.test(textOf(text))
/** A mobile number, or a landline with its area code. */
export const isPhoneNumber = (text: Text) => phoneVer(text) || mobileVer(text)
/** A mobile number, or a landline with or without its area code. */
export const isTel = (text: Text) => isMobilePhone(text) || /^(?:\d{3,4}[-—])?\d{7,8}$/.test(textOf(text))

export const isCardNo = (text: Text) => isBlank(text) || /^(?:\d{15}|\d{17}[\dXx])$/.test(textOf(text))

/**
 * Takes what ^[a-z0-9]+([._-]*[a-z0-9])*@([a-z0-9]+[-a-z0-9]*[a-z0-9]+.){1,63}[a-z0-9]+$ takes. That pattern can read one text in
 * so many ways that a typing error freezes the page; here each part of the address has one way to be read.
 */
const eMail =
  /^[a-z0-9](?:[a-z0-9._-]*[a-z0-9])?@(?:[a-z0-9][a-z0-9-]*[a-z0-9][^a-z0-9\n\r\u2028\u2029-]){0,62}(?:[a-z0-9][a-z0-9-]*[a-z0-9][^a-z0-9\n\r\u2028\u2029-][a-z0-9]+|[a-z0-9][a-z0-9-]*(?:[a-z0-9]{3}|[a-z0-9]-[a-z0-9]{1,2}))$/
export const isEMail = (text: Text) => isBlank(text) || eMail.test(textOf(text))

export const isAlphanumeric = (text: Text) => /^[a-z\d]+$/i.test(textOf(text))
export const isIncludeLetter = (text: Text) => /[a-z]/i.test(textOf(text))
export const isIncludeSpace = (text: Text) => /\s/.test(textOf(text))

const harmless = (text: Text, attacks: RegExp[]) => !attacks.some(attack => attack.test(textOf(text).trim()))

/** These three keep odd input out of form fields. They replace neither escaping nor the server's own checks. */
export const checkXSS = (text: Text) =>
  harmless(text, [
    /^<script\b[^>]*>[^]*<\/script\s*>$/i,
    /^javascript:[^(]*\(/i,
    /^on[a-z]+\s*=\s*(?:"[^"]*"|'[^']*')/i,
    /^eval\s*\(/i,
    /^<[^<>]+>$/,
    /^<\/?[a-z](?:[^>"']|"[^"]*"|'[^']*')*>$/i,
  ])
export const checkSQLInjection = (text: Text) =>
  harmless(text, [
    /(?:--|#)\s*\w+$/,
    /\b(?:or|and)\s*['"]\w+['"]\s*[<>=!]+\s*['"]\w+/i,
    /\bunion\s+(?:all\s+)?select\b/i,
    /\bdrop\s+(?:table|database)\s+\S/i,
    /\bexec\s*\([^)]*\)$/i,
    /;\s*drop\s+\w+$/i,
    /\bor\s+1\s*=\s*1$/i,
  ])
export const checkCommandInjection = (text: Text) =>
  harmless(text, [
    /^[;&|]+\s*(?:rm|mv|cp)\s+-rf\s+\//,
    /^\$\(\s*(?:rm|mv|cp)\s+-rf\s+\/[^)]*\)$/,
    /^`\s*(?:rm|mv|cp)\s+-rf\s+\/[^`]*`$/,
    /^(?:exec|system)\s*\(.*\)$/,
    /^child_process\.exec/,
  ])
