import {
  type App,
  type Component,
  computed,
  createApp,
  defineComponent,
  h,
  onActivated,
  onDeactivated,
  onScopeDispose,
  ref,
  shallowRef,
  watch,
} from 'vue'
import { forTap } from '@/core/onTheWay'
import { layFloor } from '@/core/pageHistory'
import { toast } from '@/core/toast'

// ---- Pops that are open ----

/** The functions that close the open pops, the uppermost last. */
const openPops = new Set<() => void>()

const uppermost = () => [...openPops].at(-1)
export const isUppermost = (close: () => void) => uppermost() === close

/** The back key closes the uppermost pop. Answers whether there was one. */
export function closeTopPop(): boolean {
  const close = uppermost()
  close?.()
  return Boolean(close)
}

/** The field in which the user has typed last. It may be empty, because he begins anew. */
let field: EventTarget | null | undefined
document.addEventListener('input', ({ target }) => void (field = target), true)
function isTyping(): boolean {
  const focused = document.activeElement as Partial<HTMLInputElement> | null
  return focused === field || Boolean(focused?.value)
}

/** Waits until no pop is open and the user isn't typing: a pop takes the focus, and his next letter would be lost. */
export async function whenNothingIsOpen() {
  while (openPops.size || isTyping()) await new Promise(done => setTimeout(done, 300))
}

/** Lays a pop above the others. The function that it returns takes it away and gives the focus back. */
export function layOnTop(close: () => void): () => void {
  const focused = document.activeElement
  layFloor()
  openPops.add(close)
  return () => {
    if (openPops.delete(close) && focused instanceof HTMLElement) focused.focus({ preventScroll: true })
  }
}

/** While a component's pop is open, the back key closes it instead of leaving the screen. */
export function closeOnBack(isOpen: () => boolean, close: () => void) {
  let takeAway: (() => void) | undefined
  const follow = (open: boolean) => {
    takeAway?.()
    takeAway = open ? layOnTop(close) : undefined
  }
  watch(isOpen, follow, { immediate: true, flush: 'sync' })
  onScopeDispose(() => follow(false))
}

/** Tab goes round inside the pop, not through the page behind it. */
export function keepInside(event: KeyboardEvent) {
  const frame = event.currentTarget as HTMLElement
  const stops = [...frame.querySelectorAll<HTMLElement>('a[href], button, input, select, textarea, [tabindex="0"]')]
  const reachable = stops.filter(stop => stop.getClientRects().length && !stop.matches(':disabled'))
  const [edge, next] = event.shiftKey ? [reachable.at(0), reachable.at(-1)] : [reachable.at(-1), reachable.at(0)]
  const isAtEdge = document.activeElement === edge || (event.shiftKey && document.activeElement === frame)
  if (next && !isAtEdge) return
  event.preventDefault()
  next?.focus()
}

/** False while a kept page is in the background: its pops would lie over the page that is shown. */
export function usePageShown(): () => boolean {
  const isShown = ref(true)
  onActivated(() => (isShown.value = true))
  onDeactivated(() => (isShown.value = false))
  return () => isShown.value
}

// ---- Pops that answer ----

/** A pop that answers its opener: nothing when the user closes it, when it is opened anew, or when its page is gone. */
export function useAnswer<Answer>() {
  const isShowAll = ref(false)
  let tell: (answer?: Answer) => void = () => {}
  onScopeDispose(() => tell())
  return {
    isShowAll,
    wait(): Promise<Answer | undefined> {
      tell()
      isShowAll.value = true
      return new Promise(resolve => (tell = resolve))
    },
    close(answer?: Answer) {
      isShowAll.value = false
      tell(answer)
    },
  }
}

// ---- Pops that are loaded when they are first opened ----

/** What every pop exposes. Its opening function is called `showComponentPop`, unless it has several. */
interface ComponentPop {
  readonly isShowAll: boolean
}
type Code<Instance> = () => Promise<{ default: new () => Instance }>
type GivenTo<Method> = Method extends (...given: infer Given extends unknown[]) => unknown ? Given : never

/**
 * A pop whose code loads when it is first opened. `Pop` stands in the template and hands events and slots on. `open` takes the arguments
 * of the opening function. For its other functions, `ready` loads and answers the pop, or nothing where its page isn't shown any more. `pop`
 * holds it once it is there.
 */
export function usePop<Instance extends ComponentPop, Opening extends keyof Instance = 'showComponentPop' & keyof Instance>(
  load: Code<Instance>,
  opening = 'showComponentPop' as Opening,
) {
  const code = shallowRef<new () => Instance>()
  const pop = shallowRef<Instance>()
  let isPageShown = () => true
  // A pop of the whole app has no page.
  const gone = new Promise<undefined>(resolve => onScopeDispose(() => resolve(undefined), true))
  const Pop = defineComponent((_, { slots }) => {
    isPageShown = usePageShown()
    return () => code.value && h(code.value as Component, { ref: pop }, slots)
  }) as unknown as new () => Pick<Instance, keyof Instance & ('$props' | '$slots')>

  async function ready(): Promise<Instance | undefined> {
    try {
      code.value ??= (await forTap(load())).default
    } catch (failure) {
      console.error(failure)
      toast('加载失败，请稍后再试')
      return undefined
    }
    if (!isPageShown()) return undefined
    return pop.value ?? Promise.race([gone, new Promise<Instance | undefined>(resolve => watch(pop, resolve, { once: true }))])
  }
  async function open(...given: GivenTo<Instance[Opening]>) {
    const instance = (await ready()) as Record<Opening, (...given: unknown[]) => unknown> | undefined
    instance?.[opening](...given)
  }

  return { Pop, open, ready, pop, isOpen: computed(() => Boolean(pop.value?.isShowAll)) }
}

/** A pop of the whole app: no screen has it in its template, and any module may open it. */
export function appPop<Instance extends ComponentPop & { showComponentPop: unknown; closeComponentPop(): void }>(load: Code<Instance>) {
  const { Pop, open, pop } = usePop(load)
  let host: App | undefined

  const showComponentPop: typeof open = (...given) => {
    if (!host) (host = createApp(Pop)).mount(document.createElement('div'))
    return open(...given)
  }
  return { showComponentPop, closeComponentPop: () => pop.value?.closeComponentPop() }
}

/** Calls a function of the pop's opener. An error in there never breaks the pop. */
export function report(callBack: () => unknown) {
  try {
    callBack()
  } catch (failure) {
    console.error(failure)
  }
}
