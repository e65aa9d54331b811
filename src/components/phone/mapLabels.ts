const meet = (a: DOMRect, b: DOMRect) => a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom

/**
 * Keeps the labels of a map readable: a label that would cover another one, or a marker, hides until there is room. The label of the
 * higher marker stays, of equal ones the first. It watches the styles of the markers, by which every provider moves them.
 */
export function keepLabelsApart(map: HTMLElement): () => void {
  let frame = 0
  function look() {
    frame = 0
    const markers = [...map.querySelectorAll<HTMLElement>('[data-layer]')]
      .sort((a, b) => Number(b.dataset.layer) - Number(a.dataset.layer))
      .map(marker => ({ marker, box: marker.getBoundingClientRect() }))
    const shown: DOMRect[] = []
    const crowded = markers.filter(({ marker }) => {
      const label = marker.querySelector('[data-label]')?.getBoundingClientRect()
      if (!label) return false
      const isFree = !shown.some(other => meet(label, other)) && !markers.some(other => other.marker !== marker && meet(label, other.box))
      if (isFree) shown.push(label)
      return !isFree
    })
    for (const one of markers) one.marker.toggleAttribute('data-crowded', crowded.includes(one))
  }
  const moves = new MutationObserver(() => (frame ||= requestAnimationFrame(look)))
  moves.observe(map, { subtree: true, childList: true, attributes: true, attributeFilter: ['style'] })
  return () => {
    moves.disconnect()
    cancelAnimationFrame(frame)
  }
}
