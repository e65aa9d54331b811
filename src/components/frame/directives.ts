import { type Directive, shallowRef, watch } from 'vue'
import { getDBColDecimal, textOf } from '@/core/values'

/** What is to be undone when an element goes. It may have several directives. */
const undoings = new WeakMap<Element, (() => void)[]>()
const onLeave = (element: Element, undo: () => void) => void undoings.set(element, [...(undoings.get(element) ?? []), undo])
const beforeUnmount = (element: Element) => undoings.get(element)?.forEach(undo => undo())

/** Calls the function once typing has paused for so many ms. */
export const vDebounce: Directive<HTMLElement, [action: ((event: Event) => void) | undefined, ms: number]> = {
  mounted(element, { value: [action, ms] }) {
    if (!action) return
    let pause: ReturnType<typeof setTimeout>
    element.addEventListener('input', event => {
      clearTimeout(pause)
      pause = setTimeout(action, ms, event)
    })
    onLeave(element, () => clearTimeout(pause))
  },
  beforeUnmount,
}

/** The box itself, or the one inside a field of the kit. */
const boxIn = (element: HTMLElement) => element.querySelector<HTMLInputElement>('input, textarea') ?? (element as HTMLInputElement)

export const vSelectOnFocus: Directive<HTMLElement, undefined> = {
  mounted(element) {
    const box = boxIn(element)
    box.addEventListener('focus', () => box.select())
  },
}

type Place = [record: object, field: string]
const boundTo = new WeakMap<Element, (place: Place) => void>()

/**
 * A box for a number that may be left empty, which counts as 0: `v-zero-to-empty="[grade, 'discount']"`, in place of `v-model` or after it.
 * While it is typed, the number is the text in the box; once the box is left, it is a number with two decimals at most.
 */
export const vZeroToEmpty: Directive<HTMLElement, Place> = {
  created(element, { value }) {
    const box = boxIn(element)
    const place = shallowRef(value)
    let text = ''
    let known: unknown

    const read = () => (place.value[0] as Record<string, unknown>)[place.value[1]]
    function write(value: string | number) {
      const [record, field] = place.value
      if (field in record) Object.assign(record, { [field]: (known = value) })
    }
    /** What is being typed stays as it is: a 0 may become 0.5. */
    function show() {
      if (read() !== known) {
        known = read()
        text = known === 0 || known === '0' ? '' : textOf(known)
      }
      if (box.value !== text) box.value = text
    }

    box.addEventListener('input', () => {
      if (/^-?\d*\.?\d*$/.test(box.value)) text = box.value
      write(text || 0)
      show()
    })
    box.addEventListener('blur', () => {
      const number = getDBColDecimal(text, 2)
      write(number)
      text = number ? String(number) : ''
      show()
    })
    boundTo.set(element, now => {
      place.value = now
      show()
    })
    onLeave(element, watch(read, show, { immediate: true, flush: 'post' }))
  },
  updated: (element, { value }) => boundTo.get(element)!(value),
  beforeUnmount,
}
