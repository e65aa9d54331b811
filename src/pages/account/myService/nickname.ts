import { stripscript } from '@/core/text'

/** What is wrong with a new nickname, or nothing. Signs and blanks around it don't count. */
export function nicknameFault(name: string): string | undefined {
  if (!name.trim()) return '昵称不能为空！'
  const { length } = stripscript(name.trim())
  if (length < 4 || length > 20) return '昵称必须为4-20个中英文、数字字符！'
}
