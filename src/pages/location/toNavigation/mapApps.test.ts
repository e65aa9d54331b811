/*
 * Builds the links of each map app for awkward names and for plain degrees. No app is opened: the
 * addresses are parsed or matched as text.
 */
import { expect, test } from 'vitest'
import { mapApps } from './mapApps'

test('a name keeps its signs on the way into every app and page, and cuts no address short', () => {
  const goal = { name: '老 A&B|#1?', latitude: '22.517300', longitude: '113.9364' }
  for (const app of mapApps)
    for (const address of [app.appUrl(goal, true), app.appUrl(goal, false), app.webUrl(goal)]) {
      // Unescaped, the `&` would split the name into another parameter and the `#` would move the
      // rest into the hash. `searchParams` decodes, so the name must come back unchanged.
      const { searchParams, hash } = new URL(address)
      const told = [...searchParams.values()].join(' ')
      expect(hash).toBe('')
      expect(told).toContain(goal.name)
      expect(told).toContain('22.517300')
    }
})

// Latitude is 1 and longitude 2, so a swap shows. Only the web page of the third app takes the
// longitude first: `to=2,1`.
test.each([
  [0, /^baidumap:\/\/map\/direction\?origin=&destination=name:.*\|latlng:1,2&.*&src=ios/, /\/direction\?destination=latlng:1,2\|name:/],
  [1, /^qqmap:\/\/map\/routeplan\?fromcoord=CurrentLocation&.*&tocoord=1,2&policy=2&/, /\/routeplan\?type=drive&.*&tocoord=1,2&policy=1&/],
  [2, /^iosamap:\/\/path\?.*&dlat=1&dlon=2&/, /\/navigation\?to=2,1,/],
])('app %i takes latitude and longitude in its own order', (at, app, web) => {
  const goal = { name: '店', latitude: '1', longitude: '2' }
  expect(mapApps[at].appUrl(goal, true)).toMatch(app)
  expect(mapApps[at].webUrl(goal)).toMatch(web)
})
