import { nextTick, reactive, shallowRef } from 'vue'
import { closeOnBack } from '@/components/pops/pop'

/** What lies in the place of a page for a while. Back closes it, and the page stands where it was left. */
export function useInPlace<What>() {
  const shown = shallowRef<What>()
  let place = 0
  function open(what: What) {
    place = scrollY
    shown.value = what
    scrollTo(0, 0)
  }
  async function close() {
    shown.value = undefined
    await nextTick()
    scrollTo(0, place)
  }
  closeOnBack(
    () => shown.value !== undefined,
    () => void close(),
  )
  return reactive({ shown, open, close })
}
