import md5 from 'blueimp-md5'

/** The plain MD5 of a text, as lower-case hexadecimal. */
export const encryptByMD5 = (text: string) => md5(text)

export const getMD5Sign = (text: string, key: string) => md5(`${text}&key=${key}`)
