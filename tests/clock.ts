const day = '2026-12-22T12:30:00+08:00'
const zone = 'Asia/Shanghai'

/** Moves the clock by so many ms. It uses nothing from outside, because it also runs in the browser. */
export function moveClock(by: number) {
  const Real = Date
  class MovedDate extends Real {
    constructor(...given: []) {
      if (given.length) super(...given)
      else super(Real.now() + by)
    }
    static override now = () => Real.now() + by
  }
  globalThis.Date = MovedDate as DateConstructor
}

// Shops close at night, offers end, and a day has its last hour. So each test begins at the same noon.
process.env.TZ = zone
const ahead = Date.parse(day) - Date.now()
moveClock(ahead)

/** The same time and zone for a browser. */
export const browserClock = { timezoneId: zone, ahead }
