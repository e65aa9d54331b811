import { drawResult } from '@/services/groupbuy/wonPrizes'

// Angles in degrees, clockwise from the top. The pointer stands still there, the plate turns below it.

export const sixSectors = [
  { name: '大奖', isRed: true },
  { name: '小奖', isRed: false },
  { name: '大奖', isRed: true },
  { name: '小奖', isRed: false },
  { name: '多等奖', isRed: true },
  { name: '实物奖', isRed: false },
] as const

/** Which sector stands for what was won. */
const sectorOf: Record<number, number> = {
  [drawResult.big]: 0,
  [drawResult.small]: 1,
  [drawResult.mixed]: 4,
  [drawResult.several]: 4,
}
const goodsSector = 5
/** How far the plate is turned when a sector is under the pointer. */
const offsetOf = (result: number) => (360 - 60 * (sectorOf[result] ?? goodsSector)) % 360

/** How far a plate at rest turns: seven turns, and on to the result. */
export const fixedLanding = (result: number) => 2520 + offsetOf(result)
/** A plate that is turning already goes on for three turns and a bit. */
export const landingFrom = (angle: number, result: number) => {
  const offset = offsetOf(result)
  return offset + 360 * (Math.floor((angle + 1080 - offset) / 360) + 1)
}
/** Without a result the plate comes to rest between two sectors, at the nearest line. */
export function restingFrom(angle: number): number {
  const distance = (line: number) => Math.min(Math.abs(angle - line), 360 - Math.abs(angle - line))
  const lines = [30, 90, 150, 210, 270, 330]
  return 720 + lines.reduce((nearest, line) => (distance(line) < distance(nearest) ? line : nearest))
}

/** When the pointer clicks while the plate slows down, in ms after it has started. */
export const ticks = [
  80, 160, 240, 320, 400, 480, 560, 640, 720, 800, 880, 960, 1060, 1160, 1260, 1370, 1490, 1620, 1760, 1920, 2100, 2300, 2530, 2780, 3060,
  3370, 3700, 4060, 4440,
]

/** When the lines between the sectors pass the pointer, on a plate that turns by `angle` and slows down. */
export const passingTimes = (angle: number, duration: number) =>
  Array.from({ length: Math.floor(angle / 60) }, (_, at) => duration * (1 - (1 - (60 * (at + 1)) / angle) ** (1 / 3.5)))

/** A point of the drawing, which is 200 wide. */
export function pointAt(angle: number, radius: number): { x: number; y: number } {
  const radians = (angle * Math.PI) / 180
  const rounded = (value: number) => Math.round(value * 100) / 100
  return { x: rounded(100 + radius * Math.sin(radians)), y: rounded(100 - radius * Math.cos(radians)) }
}
/** The wedge of a sector. */
export function sectorPath(at: number, radius = 85): string {
  const [from, to] = [pointAt(60 * at - 30, radius), pointAt(60 * at + 30, radius)]
  return `M100 100L${from.x} ${from.y}A${radius} ${radius} 0 0 1 ${to.x} ${to.y}Z`
}
