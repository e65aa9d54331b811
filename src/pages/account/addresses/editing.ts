import { useForm } from '@/components/forms/form'
import { changed } from '@/components/lists/changes'
import type { Outcome } from '@/core/outcome'
import { agreed } from '@/core/question'
import { kept } from '@/core/storage'
import { toast } from '@/core/toast'

// What the editors of both address books have in common.

/**
 * Lays the user's changes over an address as it is by now. The fields of a group say something only together, as a street does with its
 * house number: who has changed one of them has meant them all.
 */
export const inGroups =
  <Address extends object>(...groups: (keyof Address)[][]) =>
  (now: Address, mine: Address, before: Address): Address => {
    const isChanged = (field: keyof Address) => JSON.stringify(mine[field]) !== JSON.stringify(before[field])
    const fields = groups.filter(group => group.some(isChanged)).flat()
    return { ...now, ...Object.fromEntries(fields.map(field => [field, mine[field]])) }
  }

const changes = { added: ['1', '添加成功'], changed: ['2', '修改成功'], deleted: ['3', '地址删除成功'] } as const
/** The user reads what was done, and the checkout learns it. */
export function tellChange(change: keyof typeof changes) {
  const [code, text] = changes[change]
  kept.addressChange.write(code)
  toast(text)
}

/** Deletes an address once its user has agreed. */
export function useDeletion(question: () => string, remove: () => Promise<Outcome<unknown>>, failed: string) {
  const form = useForm(
    () => undefined,
    async () => {
      if (!(await agreed(question()))) return undefined
      const outcome = await remove()
      // Without an answer it may have been deleted all the same.
      if (!outcome.failure?.refused) changed('addresses')
      return outcome
    },
    failed,
  )
  return {
    deleting: form,
    remove: (then: () => unknown) =>
      form.send(() => {
        tellChange('deleted')
        return then()
      }),
  }
}
