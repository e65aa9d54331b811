import { isEMail } from '@/core/checks'
import { getStrlengthB } from '@/core/text'
import type { MemberProfile } from '@/core/user'

/** A user who is about to register has no id yet. */
export type ProfileForm = Omit<MemberProfile, 'id'>
type Field = keyof ProfileForm | 'code'

/** The fields that may be left empty, and how long they may be: a Chinese character counts for two. */
const lengths = [
  ['idNumber', '身份证号', 18],
  ['career', '职业', 80],
  ['address', '地址', 128],
] as const

const tooLong = (name: string, length: number) => `${name}不能超过${length}个字符长度！`

/** What has to be mended first. On registration the `code` for the number is checked, too. */
export function profileFault(profile: ProfileForm, code?: string): { [Name in Field]?: string } | undefined {
  const { nickName, mobile, email } = profile
  if (!nickName.trim()) return { nickName: '姓名不能为空！' }
  if (getStrlengthB(nickName) > 60) return { nickName: tooLong('姓名', 60) }
  if (!mobile.trim()) return { mobile: '手机不能为空！' }
  if (getStrlengthB(mobile) > 11) return { mobile: tooLong('手机', 11) }
  if (code === '') return { code: '验证码不能为空！' }
  if (!isEMail(email)) return { email: '邮箱格式不正确！' }
  if (getStrlengthB(email) > 60) return { email: tooLong('邮箱', 60) }
  for (const [field, name, length] of lengths) if (getStrlengthB(profile[field]) > length) return { [field]: tooLong(name, length) }
}
