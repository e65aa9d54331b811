/** Where a sheet can rest: over all of the screen, over its lower half, or with its head alone. */
export type Rest = 'full' | 'half' | 'low'

/** From the highest to the lowest, with the part of the screen that stays free above. */
export const rests: readonly { name: Rest; free: number }[] = [
  { name: 'full', free: 0 },
  { name: 'half', free: 0.5 },
  { name: 'low', free: 0.9 },
]

/** Where the sheet comes to rest when it is let go with so much of the screen free above it. */
export const restFor = (free: number): Rest => (free < 0.5 ? 'full' : free > 0.8 ? 'low' : 'half')
