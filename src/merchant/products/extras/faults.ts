import type { Fault } from '@/components/forms/form'
import { isFloat } from '@/core/checks'
import { nameFault } from '@/core/inputChecks'
import { filterEmoj } from '@/core/text'
import type { ItemForm } from './groups'
import type { TasteForm } from './taste'

/** A name stands on the guest's menu and on the kitchen's slip. Signs that can't be printed there don't count. */
const isEmpty = (text: string) => !filterEmoj(text).trim()
const nameOnMenuFault = (label: string, text: string) => (isEmpty(text) ? `“${label}”不能为空！` : nameFault(label, filterEmoj(text), 40))

export const titleFault = (title: string) => nameOnMenuFault('标题', title)

export function itemFault(
  { lblName, lblPrice }: Pick<ItemForm, 'lblName' | 'lblPrice'>,
  needsPrice: boolean,
): Fault<'lblName' | 'lblPrice'> {
  if (isEmpty(lblName)) return { lblName: '“加料名称”不能为空！' }
  if (needsPrice && !lblPrice.trim()) return { lblPrice: '“价格”不能为空！' }
  if (!isFloat(lblPrice.trim())) return { lblPrice: '“价格”为数值类型！' }
  const name = nameOnMenuFault('加料名称', lblName)
  if (name) return { lblName: name }
}

/** Names a label with its place: `label0`. */
export function tasteFault({ name, labels }: Pick<TasteForm, 'name' | 'labels'>): Fault<string> {
  const fault = nameOnMenuFault('口味名称', name)
  if (fault) return { name: fault }
  for (const [at, { text }] of labels.entries()) {
    const wrong = nameOnMenuFault('口味标签', text)
    if (wrong) return { [`label${at}`]: wrong }
  }
}
