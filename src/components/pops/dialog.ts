import { nextTick } from 'vue'
import { forTap } from '@/core/onTheWay'
import type { Buttons } from '@/core/question'
import { toast } from '@/core/toast'
import { layOnTop } from './pop'

/** Answers no to the question that is still open. */
let decline: (() => void) | undefined

/**
 * What `agreed` and `notice` of the core ask through. Only the confirming button means yes. Without a text for the cancel button there is
 * only one button.
 */
export async function askByDialog(
  message: string,
  title = '提示',
  { confirm = '确定', cancel = '取消', isDanger }: Buttons = {},
): Promise<boolean> {
  const kit = await forTap(import('./dialogKit')).catch(console.error)
  if (!kit) {
    toast('加载失败，请稍后再试')
    return false
  }
  // The kit has a single dialog. A new question replaces an older one, which is answered with no first: else it would wait for ever, and
  // the dialog would stay below pops that were opened since.
  while (decline) {
    decline()
    kit.closeDialog()
    await nextTick()
  }
  return new Promise(resolve => {
    const answer = (isAgreed: boolean) => {
      decline = undefined
      takeAway()
      resolve(isAgreed)
    }
    const takeAway = layOnTop(() => {
      kit.closeDialog()
      answer(false)
    })
    decline = () => answer(false)
    const buttons = { confirmButtonText: confirm, cancelButtonText: cancel, showCancelButton: Boolean(cancel) }
    const className = isDanger ? 'danger' : ''
    kit.showConfirmDialog({ title, message, ...buttons, className, closeOnPopstate: false }).then(
      () => answer(true),
      () => answer(false),
    )
  })
}
