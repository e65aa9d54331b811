import { expect, test } from 'vitest'
import { getLocationDistance } from './screenHelpers'

test.each([
  ['the same place', [22.54, 113.95, 22.54, 113.95], '0m'],
  ['metres', [22.54, 113.95, '22.5484', '113.95'], '935m'],
  ['more than a kilometre', [22.54, 113.95, 22.56, 113.95], '2.2Km'],
  ['no place', ['', '', 22.56, 113.95], ''],
] as const)('distance: %s', (_, [lat1, lng1, lat2, lng2], text) => expect(getLocationDistance(lat1, lng1, lat2, lng2)).toBe(text))
