/*
 * Draws fireworks and a rain of prizes on a canvas, frame by frame. Whatever moves is a `Flying`
 * that keeps its position in a closure, moves and draws itself in `fly`, and returns false once it
 * is finished. `gadgetRainOn` puts them into the layers that `skyOn` provides: `start` lays out
 * the rain and fires two rockets, the rockets leave trails and end in a burst, and the burst adds
 * sparks. The result of the draw decides what rains.
 */
import { type Flying, oneOf, rocketColour, skyOn, sparkColours, spriteOf } from '@/components/draws/fireworks'
import { explosion, safePlay, whistle } from '@/components/draws/sounds'
import { drawResult } from '@/services/groupbuy/wonPrizes'

/** Livelier fireworks than a draw has, with as many sparks as they like, and a rain of what can be won. */

const gadgets = ['🎧', '📱', '⌚', '📷', '🌪️', '🎒', '🥛', '🔑', '👓']
const trailColour = '#FFA502'

/**
 * Sparks leave in a random direction at 3.5 to 10 pixels a frame, times `power`.
 */
function spark(x: number, y: number, colour: string, power: number): Flying {
  const [direction, speed] = [2 * Math.PI * Math.random(), (3.5 + 6.5 * Math.random()) * power]
  let [vx, vy, alpha] = [speed * Math.cos(direction), speed * Math.sin(direction), 1]
  // From full strength, a decay of 0.008 to 0.023 a frame lets a spark live for about 44 to 125
  // frames.
  const [decay, shimmers, sprite] = [0.008 + 0.015 * Math.random(), Math.random() < 0.3, spriteOf(colour)]
  return {
    fly(context) {
      // Drag takes 6% of the speed in each frame, and gravity adds 0.13 downwards. The two balance
      // at 0.13 / 0.06, so a spark ends up sinking at about 2.2 pixels a frame.
      vx *= 0.94
      vy = vy * 0.94 + 0.13
      x += vx
      y += vy
      alpha -= decay
      if (alpha <= 0) return false
      // About three sparks in ten shimmer, and those are drawn at 30% of their strength in some
      // 40% of their frames.
      context.globalAlpha = shimmers && Math.random() < 0.4 ? 0.3 * alpha : alpha
      context.drawImage(sprite, x - 8, y - 8, 16, 16)
      return true
    },
  }
}

function trail(x: number, y: number): Flying {
  const [vx, vy] = [Math.random() - 0.5, 1 + 2 * Math.random()]
  x += 6 * Math.random() - 3
  let alpha = 0.85
  return {
    fly(context) {
      x += vx
      y += vy
      // 0.85 lasts for 15 drawn frames at this rate; the sixteenth call returns false.
      alpha -= 0.055
      if (alpha <= 0) return false
      context.globalAlpha = alpha
      context.fillStyle = trailColour
      context.beginPath()
      context.arc(x, y, 1.6, 0, 2 * Math.PI)
      context.fill()
      return true
    },
  }
}

// ---- The rain: each piece is drawn around the point 0, 0 ----

type Drawing = (context: CanvasRenderingContext2D, size: number) => void

/**
 * Fills with the colour that the caller has set. The circle stays the current path, which is how
 * `coin` can stroke its rim afterwards.
 */
function disc(context: CanvasRenderingContext2D, y: number, radius: number) {
  context.beginPath()
  context.arc(0, y, radius, 0, 2 * Math.PI)
  context.fill()
}
const envelope: Drawing = (context, width) => {
  const height = 1.35 * width
  context.fillStyle = '#E74C3C'
  context.fillRect(-width / 2, -height / 2, width, height)
  context.fillStyle = '#B82E1F'
  context.beginPath()
  context.moveTo(-width / 2, -height / 2)
  context.quadraticCurveTo(0, -height / 12, width / 2, -height / 2)
  context.fill()
  context.fillStyle = '#F1C40F'
  disc(context, height / 10, width / 4.5)
}
const coin: Drawing = (context, size) => {
  context.fillStyle = '#FFC837'
  context.strokeStyle = '#FFEE75'
  context.lineWidth = 1.2
  disc(context, 0, size / 1.8)
  context.stroke()
  const hole = size / 3.8
  context.fillStyle = '#C28E00'
  context.fillRect(-hole / 2, -hole / 2, hole, hole)
}
function gadget(): Drawing {
  // Picked once for each piece and not in the drawing function, or the picture would change with
  // every frame.
  const picture = oneOf(gadgets)
  return (context, size) => {
    context.font = `${1.4 * size}px sans-serif`
    context.textAlign = 'center'
    context.textBaseline = 'middle'
    context.fillText(picture, 0, 0)
  }
}
/** Goods rain where goods are won alone, and money where there is some among it. */
const drawingFor = (result: number) => (result === drawResult.goods ? gadget() : Math.random() < 0.75 ? envelope : coin)

/**
 * Pieces start in one row just above the canvas and spread out because they fall at different
 * speeds, 1.5 to 3.3 pixels a frame.
 */
function piece(width: number, height: number, draw: Drawing): Flying {
  const [size, swing] = [13 + 5 * Math.random(), 0.015 + 0.03 * Math.random()]
  const [fall, drift, turn] = [1.5 + 1.8 * Math.random(), 0.8 * Math.random() - 0.4, 0.05 * Math.random() - 0.025]
  let [x, y, angle] = [Math.random() * width, -25, 2 * Math.PI * Math.random()]
  return {
    fly(context) {
      y += fall
      x += 0.5 * Math.sin(y * swing) + drift
      angle += turn
      // A piece that has left at the bottom starts again at the top in another column. The margin
      // of 30 is larger than half a piece, so the jump isn't seen. Rain never finishes by itself.
      if (y > height + 30) [x, y] = [Math.random() * width, -30]
      // Turns and shifts the canvas so that the point 0, 0 of the drawing falls on x, y. The reset
      // after it matters, since sparks and rockets are drawn in plain canvas coordinates.
      context.setTransform(Math.cos(angle), Math.sin(angle), -Math.sin(angle), Math.cos(angle), x, y)
      draw(context, size)
      context.resetTransform()
      return true
    },
  }
}

/** `result` is what the wheel has stopped at. */
export function gadgetRainOn(canvas: HTMLCanvasElement, result: number) {
  const { layers, start, end } = skyOn(canvas)

  function burst(x: number, y: number, power: number) {
    safePlay(explosion)
    const colour = oneOf(sparkColours)
    // All sparks of a burst share one colour. A rocket's power of 2.5 gives 187 of them, as 187.5
    // is rounded down.
    for (let left = Math.floor(75 * power); left > 0; left--) layers.sparks.push(spark(x, y, colour, power))
  }
  function fire(x: number, y: number, toX: number, toY: number) {
    // The way is divided into 60 steps, so a rocket needs about 60 frames however far it flies.
    const [vx, vy, sprite] = [(toX - x) / 60, (toY - y) / 60, spriteOf(rocketColour)]
    safePlay(whistle)
    layers.rockets.push({
      fly(context) {
        x += vx
        y += vy
        if (Math.random() < 0.6) layers.sparks.push(trail(x, y))
        // Rounding and the fixed step can miss the exact point, so reaching the height or coming
        // within 12 pixels is enough. The height test suits rockets that fly upwards.
        const isThere = y <= toY || Math.hypot(toX - x, toY - y) < 12
        if (isThere) burst(x, y, 2.5)
        else context.drawImage(sprite, x - 11, y - 11, 22, 22)
        return !isThere
      },
    })
  }
  return {
    start() {
      // This calls the `start` of `skyOn`, not the method itself. The size it returns is needed
      // for the rain and the rockets.
      const { width, height } = start()
      layers.rain = Array.from({ length: 30 }, () => piece(width, height, drawingFor(result)))
      fire(0.1 * width, height, 0.65 * width, 0.35 * height)
      fire(0.9 * width, height, 0.35 * width, 0.3 * height)
    },
    // Callers give the place as fractions of the canvas: 0.5 and 0.5 is its middle.
    burst: (x: number, y: number, power: number) => burst(x * canvas.width, y * canvas.height, power),
    end,
  }
}
