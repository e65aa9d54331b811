/*
 * Checks the bounds: 0.5 itself rests at half, and 0.85 is already low.
 */
import { expect, test } from 'vitest'
import { restFor } from './restingPlaces'

test.each([
  [0.3, 'full'],
  [0.5, 'half'],
  [0.8, 'half'],
  [0.85, 'low'],
])('with %d of the screen free a sheet comes to rest at %s', (free, rest) => expect(restFor(free)).toBe(rest))
