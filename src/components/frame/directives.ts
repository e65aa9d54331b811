import type { Directive } from 'vue'

const pauses = new WeakMap<Element, ReturnType<typeof setTimeout>>()
/** Calls the function once typing has paused for so many ms. */
export const vDebounce: Directive<HTMLElement, [action: ((event: Event) => void) | undefined, ms: number]> = {
  mounted(element, { value: [action, ms] }) {
    if (!action) return
    element.addEventListener('input', event => {
      clearTimeout(pauses.get(element))
      pauses.set(element, setTimeout(action, ms, event))
    })
  },
  beforeUnmount: element => clearTimeout(pauses.get(element)),
}

interface Shake {
  /** Its animation has no end. */
  animationClass: string
  /** How often that runs before it rests. */
  count: number
  /** The rest, in ms. */
  duration: number
}
export const vShakeAnimation: Directive<HTMLElement, Shake> = {
  mounted(element, { value: { animationClass, count, duration } }) {
    let runs = 0
    const start = () => element.classList.add(animationClass)
    element.addEventListener('animationiteration', ({ target }) => {
      if (target !== element || ++runs < count) return
      runs = 0
      element.classList.remove(animationClass)
      setTimeout(start, duration)
    })
    start()
  },
}

export const vSelectOnFocus: Directive<HTMLElement, undefined> = {
  mounted(element) {
    // The box itself, or the one inside a field of the kit.
    const box = element.querySelector<HTMLInputElement>('input, textarea') ?? (element as HTMLInputElement)
    box.addEventListener('focus', () => box.select())
  },
}
