const awaited = new Set<() => void>()
const follow = () => document.documentElement.classList.toggle('on-the-way', awaited.size > 0)

/**
 * A tap is answered at once: while what it asks for is on its way, a bar runs along the upper edge of the page. The function that this returns
 * says that it is there.
 */
export function showOnTheWay(): () => void {
  const arrive = () => void (awaited.delete(arrive) && follow())
  awaited.add(arrive)
  follow()
  return arrive
}

let tappedAt = -Infinity
document.addEventListener('click', () => (tappedAt = performance.now()), true)

/** Whether what happens now follows a tap at once, one that came after `begin`. */
export const isTapped = (begin = -Infinity) => performance.now() - tappedAt < 100 && tappedAt > begin

/** Passes on what is being loaded. The bar tells who has tapped for it; what comes by itself keeps nobody waiting. */
export function forTap<Code>(code: Promise<Code>): Promise<Code> {
  return isTapped() ? code.finally(showOnTheWay()) : code
}
