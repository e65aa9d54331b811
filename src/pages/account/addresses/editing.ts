import { type Fault, useForm } from '@/components/forms/form'
import { changed } from '@/components/lists/changes'
import type { Outcome } from '@/core/outcome'
import { agreed } from '@/core/question'
import { kept } from '@/core/storage'
import { toast } from '@/core/toast'

interface Steps<Data, Field extends string> {
  isNew: boolean
  fault: () => Fault<Field>
  /** Resolves without an outcome when the user has decided not to save. */
  save: () => Promise<Outcome<Data> | undefined>
  remove: () => Promise<Outcome<unknown>>
  /** What is said where the server has no words, and what is asked before an address is deleted. */
  texts: { save: string; remove: string; question: string }
  /** Called after each request that was not refused: without an answer the address may be saved all the same. */
  sent?: () => unknown
  done: (answer?: Data) => unknown
}

/** An address in its editor is saved or deleted. The lists hear of it, and the checkout learns what was done. */
export function useAddressEditing<Data, Field extends string>({ isNew, fault, save, remove, texts, sent, done }: Steps<Data, Field>) {
  const saving = useForm(fault, () => tell(save()), texts.save)
  const deleting = useForm(
    () => undefined,
    async () => ((await agreed(texts.question)) ? tell(remove()) : undefined),
    texts.remove,
  )

  async function tell<Answer>(answer: Promise<Outcome<Answer> | undefined>) {
    const outcome = await answer
    if (outcome && !outcome.failure?.refused) {
      changed('addresses')
      sent?.()
    }
    return outcome
  }
  function finish(change: 1 | 2 | 3, text: string, answer?: Data) {
    kept.addressChange.write(String(change))
    toast(text)
    return done(answer)
  }

  return {
    saving,
    deleting,
    save: () => saving.send(answer => (isNew ? finish(1, '添加成功', answer) : finish(2, '修改成功', answer))),
    remove: () => deleting.send(() => finish(3, '地址删除成功')),
  }
}
