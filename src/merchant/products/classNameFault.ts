import { nameFault } from '@/core/inputChecks'
import { getStrlengthB } from '@/core/text'

/** What is wrong with the name of a class, or nothing. */
export function classNameFault(name: string): string | undefined {
  if (!name.trim()) return '“分类名称”不能为空！'
  if (getStrlengthB(name) > 60) return '“分类名称”不能超过60个字符长度！'
  return nameFault('分类名称', name, 40)
}
