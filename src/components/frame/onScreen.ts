import { onActivated, onBeforeUnmount, onDeactivated, onMounted } from 'vue'

/** Work that belongs to a screen goes on while that is shown: a kept page that was left rests. `begin` answers how it ends. */
export function whileOnScreen(begin: () => () => void) {
  let end: (() => void) | undefined
  function stop() {
    end?.()
    end = undefined
  }
  function start() {
    stop()
    end = begin()
  }
  // What a page shows only once its answers have come is not told that the page is entered.
  onMounted(start)
  onActivated(start)
  onDeactivated(stop)
  onBeforeUnmount(stop)
}

/** Hears what happens to the window or the document. */
export const listenOnScreen = <Happening extends Event>(
  target: Window | Document,
  name: string,
  hear: (happening: Happening) => void,
  options: AddEventListenerOptions = {},
) =>
  whileOnScreen(() => {
    target.addEventListener(name, hear as EventListener, options)
    return () => target.removeEventListener(name, hear as EventListener, options)
  })
