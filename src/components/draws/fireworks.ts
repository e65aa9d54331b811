/*
 * Draws rockets, their sparks and a rain of confetti, each a closure that moves and paints itself
 * when the loop calls it. `skyOn` owns the layers and the frame loop; `fireworksOn` fills the
 * layers and turns a rocket's arrival into a burst with sound. The loop drops whatever answers
 * false. `start` must come before the layers are filled, as it sizes the canvas, and `end` empties
 * them and removes the listeners.
 */
import { explosion, safePlay } from './sounds'

/** Fireworks and confetti on a canvas. They move once a frame, stand still while the page is hidden, and end when nothing is left. */

const mostSparks = 240
export const sparkColours = ['#FF2A2A', '#FFAF00', '#00FF66', '#0099FF', '#FF00FF', '#FFFFFF', '#FFD2D2']
const confettiColours = ['#FF4757', '#FFA502', '#2ED573', '#1E90FF', '#FFD700', '#FF6B81']
export const rocketColour = '#FFEAA7'
/**
 * The list must not be empty, or the result is `undefined` in spite of its type.
 */
export const oneOf = <Value>(values: Value[]) => values[Math.floor(Math.random() * values.length)]

/** A glow is drawn once per colour and copied from then on. */
const sprites = new Map<string, HTMLCanvasElement>()
/**
 * The colour must be written as # and six hex digits, because two digits of opacity are appended
 * to it: '#FF2A2A' becomes '#FF2A2A61' halfway out and '#FF2A2A00' at the rim.
 */
export function spriteOf(colour: string): HTMLCanvasElement {
  const known = sprites.get(colour)
  if (known) return known
  const sprite = Object.assign(document.createElement('canvas'), { width: 32, height: 32 })
  const context = sprite.getContext('2d')!
  const glow = context.createRadialGradient(16, 16, 0, 16, 16, 16)
  for (const [at, stop] of [
    [0, '#FFFFFFF2'],
    [0.22, colour],
    [0.5, `${colour}61`],
    [1, `${colour}00`],
  ] as const)
    glow.addColorStop(at, stop)
  context.fillStyle = glow
  context.fillRect(0, 0, 32, 32)
  sprites.set(colour, sprite)
  return sprite
}

/** Something that flies. It answers whether it is still there. */
export interface Flying {
  /**
   * Called once a frame. The loop resets the opacity after each layer but not the transform, so
   * whoever changes that must put it back.
   */
  fly(context: CanvasRenderingContext2D): boolean
}

function spark(x: number, y: number, colour: string, power: number): Flying {
  const [direction, speed] = [Math.random() * 2 * Math.PI, (2 + 4 * Math.random()) * power]
  let [vx, vy, alpha] = [speed * Math.cos(direction), speed * Math.sin(direction), 1]
  // The loss of opacity lies between 0.009 and 0.025 a frame, so a spark lasts roughly 40 to 111
  // frames.
  const [decay, size, sprite] = [0.009 + 0.016 * Math.random(), 8 + 12 * Math.random(), spriteOf(colour)]
  return {
    fly(context) {
      vx *= 0.94
      // Drag and gravity balance at 0.13 / 0.06, so a falling spark nears about 2.17 pixels a
      // frame and gets no faster.
      vy = vy * 0.94 + 0.13
      x += vx
      y += vy
      alpha -= decay
      // Leave before painting: a canvas ignores a negative opacity and would paint with the one
      // set before.
      if (alpha <= 0) return false
      context.globalAlpha = alpha
      context.drawImage(sprite, x - size / 2, y - size / 2, size, size)
      return true
    },
  }
}

function rocket(x: number, y: number, toX: number, toY: number, explode: (x: number, y: number) => void): Flying {
  // The speed is meant for 48 frames, but the pull of 0.02 a frame makes the climb a little
  // longer. A rise of 480 starts at 10 a frame, has covered about 457 after 48 frames and arrives
  // in the 51st.
  const [vx, sprite] = [(toX - x) / 48, spriteOf(rocketColour)]
  let vy = (toY - y) / 48
  return {
    fly(context) {
      x += vx
      y += vy
      vy += 0.02
      // Arriving and leaving the layer fall in the same frame, so a rocket explodes once.
      if (y <= toY) explode(x, y)
      else context.drawImage(sprite, x - 11.25, y - 11.25, 22.5, 22.5)
      return y > toY
    },
  }
}

/** A piece of confetti, which begins anew at the top when it has fallen. */
function confetto(width: number, height: number): Flying {
  // `kind` picks the shape: below 0.45 a paper strip with a lighter upper third, below 0.75 a disc
  // in two tones, otherwise a small pale disc. The random colour matters to the strip alone.
  const [kind, size, colour] = [Math.random(), 10 + 6 * Math.random(), oneOf(confettiColours)]
  const [fall, drift, turn] = [1.4 + 1.8 * Math.random(), 0.8 * Math.random() - 0.4, 0.05 * Math.random() - 0.025]
  let [x, y, angle] = [Math.random() * width, -20, Math.random() * Math.PI]
  const disc = (context: CanvasRenderingContext2D, tint: string, radius: number) => {
    context.fillStyle = tint
    context.beginPath()
    context.arc(0, 0, radius, 0, 2 * Math.PI)
    context.fill()
  }
  return {
    fly(context) {
      y += fall
      x += 0.6 * Math.sin(0.02 * y) + drift
      angle += turn
      if (y > height + 30) [x, y] = [Math.random() * width, -30]
      // This replaces the whole matrix, putting the origin at the middle of the piece, so the
      // shapes are drawn around 0, 0.
      context.setTransform(Math.cos(angle), Math.sin(angle), -Math.sin(angle), Math.cos(angle), x, y)
      if (kind < 0.45) {
        const tall = 1.6 * size
        context.fillStyle = colour
        context.fillRect(-size / 2, -tall / 2, size, tall)
        context.fillStyle = '#FFFFFF73'
        context.fillRect(-size / 2, -tall / 2, size, tall / 3)
      } else if (kind < 0.75) {
        disc(context, '#FFD700', size / 1.8)
        disc(context, '#FFA502', size / 2.6)
      } else disc(context, '#FFF275', size / 2.5)
      // Back to plain canvas pixels, on which the next frame's clearing and the sparks rely.
      context.setTransform(1, 0, 0, 1, 0, 0)
      // Confetti is never finished, so with rain in the sky the loop goes on until `end` or a
      // hidden page stops it.
      return true
    },
  }
}

/** What flies over a canvas, layer by layer. It stands still while the page is hidden, and rests when nothing is left. */
export function skyOn(canvas: HTMLCanvasElement) {
  const context = canvas.getContext('2d')!
  const layers: Record<'sparks' | 'rockets' | 'rain', Flying[]> = { sparks: [], rockets: [], rain: [] }
  // 0 means that no frame is asked for; `resume` relies on it to avoid a second loop.
  let frame = 0

  function resize() {
    const { clientWidth: width, clientHeight: height } = canvas.parentElement!
    // Setting a canvas's size wipes it, even to the same value, hence the comparison.
    if (canvas.width !== width || canvas.height !== height) Object.assign(canvas, { width, height })
  }
  function draw() {
    context.clearRect(0, 0, canvas.width, canvas.height)
    // The layers below a rocket are drawn already when it bursts: its sparks appear in the next frame.
    for (const layer of ['sparks', 'rockets', 'rain'] as const) {
      // `filter` doesn't visit what is added to its own layer meanwhile, and the new array would
      // drop it. A thing that flies may therefore add to other layers only, as rockets do to the
      // sparks.
      layers[layer] = layers[layer].filter(thing => thing.fly(context))
      context.globalAlpha = 1
    }
    frame = Object.values(layers).some(({ length }) => length) ? requestAnimationFrame(draw) : 0
  }
  function pause() {
    cancelAnimationFrame(frame)
    frame = 0
  }
  const resume = () => {
    if (!frame && !document.hidden) frame = requestAnimationFrame(draw)
  }
  const followPage = () => (document.hidden ? pause() : resume())

  return {
    layers,
    start() {
      resize()
      window.addEventListener('resize', resize)
      document.addEventListener('visibilitychange', followPage)
      // The frame comes after the running code has finished, so a caller can still fill the layers
      // right after `start`.
      resume()
      return canvas
    },
    end() {
      pause()
      window.removeEventListener('resize', resize)
      document.removeEventListener('visibilitychange', followPage)
      // The object stays the same and gets new arrays, so callers may keep `layers` but must not
      // hold on to one of its lists.
      Object.assign(layers, { sparks: [], rockets: [], rain: [] })
      context.clearRect(0, 0, canvas.width, canvas.height)
    },
  }
}

export function fireworksOn(canvas: HTMLCanvasElement) {
  const { layers, start, end } = skyOn(canvas)

  function burst(x: number, y: number, power: number) {
    safePlay(explosion)
    const colour = oneOf(sparkColours)
    // A power of 0.5 gives 37 sparks and 2.4 is capped at 60. Four full bursts reach the limit of
    // 240; a further one is heard but adds no sparks until old ones fade.
    const count = Math.min(60, Math.floor(75 * power), mostSparks - layers.sparks.length)
    for (let left = count; left > 0; left--) layers.sparks.push(spark(x, y, colour, power))
  }
  return {
    start() {
      const { width, height } = start()
      layers.rain = Array.from({ length: 36 }, () => confetto(width, height))
      const fire = (from: number, to: number, up: number) =>
        layers.rockets.push(rocket(from * width, height, to * width, up * height, (x, y) => burst(x, y, 2.4)))
      fire(0.15, 0.65, 0.28)
      fire(0.85, 0.35, 0.25)
    },
    /** The place of the burst, as shares of the canvas. */
    burst: (x: number, y: number, power: number) => burst(x * canvas.width, y * canvas.height, power),
    end,
  }
}
