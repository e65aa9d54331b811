import { onActivated, onBeforeUnmount, onDeactivated, onMounted } from 'vue'

/** Work of a screen that rests while the screen is kept in the background. `begin` answers the function that ends it. */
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
  // A part that appears only once the answers have come gets no `activated`, so it starts when it is mounted.
  onMounted(start)
  onActivated(start)
  onDeactivated(stop)
  onBeforeUnmount(stop)
}

/** Listens to the window or the document while the screen is shown. */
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
