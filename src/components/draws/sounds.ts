/** Sounds, made as they are played. Where there is no sound the show goes on in silence. */

let shared: AudioContext | undefined
/**
 * One context serves all the sounds. It is replaced once it has been closed, as a closed one can't
 * be resumed.
 */
function audio(): AudioContext | undefined {
  if (typeof AudioContext === 'undefined') return undefined
  if (!shared || shared.state === 'closed') shared = new AudioContext()
  return shared
}

/** Phones let a page sound only after its user has touched something. This plays silence at a tap, which allows the sounds to come. */
export function initAndUnlockAudio() {
  // The buffer is a single empty sample. What counts is that `safePlay` creates or resumes the
  // context during the tap.
  safePlay(context => {
    const source = context.createBufferSource()
    source.buffer = context.createBuffer(1, 1, 22050)
    source.connect(context.destination)
    source.start()
  })
}
/**
 * Suspending also freezes sounds that are under way; the next `safePlay` resumes the context and
 * they go on.
 */
export const silence = () => void (shared?.state === 'running' && shared.suspend().catch(() => undefined))

type Sound = (context: AudioContext, now: number) => void
/**
 * Callers need no error handling: a failure to make a sound is logged and goes no further.
 */
export function safePlay(sound: Sound) {
  try {
    const context = audio()
    if (!context) return
    // Not awaited: the clock of a suspended context stands still, so a sound scheduled now begins
    // when it runs again. A refusal arrives later, out of reach of the `try`, and needs its own
    // `catch`.
    if (context.state === 'suspended') void context.resume().catch(() => undefined)
    sound(context, context.currentTime)
  } catch (failure) {
    console.info(failure)
  }
}

/** The course of a value: [value, seconds from the start, how it gets there]. It starts at the first one. */
type Course = [value: number, at: number, how?: 'lin' | 'exp'][]
/**
 * The first entry must have no `how`, as a ramp needs a value to start from. An 'exp' entry can't
 * aim at 0, which would throw, so fades end at 0.001 or the like; courses that begin at 0 rise
 * with 'lin' first.
 */
function follow(parameter: AudioParam, course: Course, start: number) {
  for (const [value, at, how] of course) {
    if (how === 'lin') parameter.linearRampToValueAtTime(value, start + at)
    else if (how === 'exp') parameter.exponentialRampToValueAtTime(value, start + at)
    else parameter.setValueAtTime(value, start + at)
  }
}

/**
 * A source can be started just once, so every sound builds its own source and volume. `length`
 * should cover the whole course, or the fade is cut off.
 */
function play(context: AudioContext, source: AudioScheduledSourceNode, loudness: Course, start: number, length: number) {
  const volume = context.createGain()
  follow(volume.gain, loudness, start)
  source.connect(volume).connect(context.destination)
  source.start(start)
  source.stop(start + length)
}
function tone(context: AudioContext, type: OscillatorType, pitch: Course, loudness: Course, start: number, length: number) {
  const source = Object.assign(context.createOscillator(), { type })
  follow(source.frequency, pitch, start)
  play(context, source, loudness, start, length)
}

export const tick: Sound = (context, now) =>
  tone(
    context,
    'triangle',
    [
      [620, 0],
      [120, 0.035, 'exp'],
    ],
    [
      [0.18, 0],
      [0.01, 0.035, 'exp'],
    ],
    now,
    0.04,
  )
export const whoosh: Sound = (context, now) =>
  tone(
    context,
    'sine',
    [
      [100, 0],
      [500, 0.7, 'exp'],
    ],
    [
      [0.01, 0],
      [0.15, 0.3, 'lin'],
      [0.001, 0.7, 'exp'],
    ],
    now,
    0.7,
  )

/** A softer click, and the flight of a rocket. */
export const softTick: Sound = (context, now) =>
  tone(
    context,
    'sine',
    [[820, 0]],
    [
      [0.08, 0],
      [0.001, 0.035, 'exp'],
    ],
    now,
    0.04,
  )
export const whistle: Sound = (context, now) =>
  tone(
    context,
    'sine',
    [
      [130, 0],
      [1150, 1.2, 'exp'],
    ],
    [
      [0.01, 0],
      [0.18, 0.9, 'lin'],
      [0.001, 1.2, 'exp'],
    ],
    now,
    1.2,
  )

/** A code was read. */
export const beep: Sound = (context, now) =>
  tone(
    context,
    'sine',
    [[1760, 0]],
    [
      [0, 0],
      [0.3, 0.01, 'lin'],
      [0.3, 0.1],
      [0.001, 0.14, 'exp'],
    ],
    now,
    0.15,
  )

const chord = [523.25, 659.25, 783.99, 1046.5, 1318.51]
/**
 * The notes enter 0.08 s apart and overlap: the fifth starts at 0.32 s, so the whole lasts 1.07 s.
 */
export const win: Sound = (context, now) =>
  chord.forEach((pitch, at) =>
    tone(
      context,
      'sine',
      [[pitch, 0]],
      [
        [0, 0],
        [0.22, 0.03, 'lin'],
        [0.001, 0.7, 'exp'],
      ],
      now + at * 0.08,
      0.75,
    ),
  )
export const tada: Sound = (context, now) =>
  chord.forEach((pitch, at) =>
    tone(
      context,
      'triangle',
      [[pitch, 0]],
      [
        [0, 0],
        [0.24, 0.04, 'lin'],
        [0.001, 1.1, 'exp'],
      ],
      now + at * 0.08,
      1.1,
    ),
  )
const pings: [pitch: number, at: number][] = [
  [1850, 0],
  [2200, 0.05],
  [2600, 0.09],
  [1950, 0.14],
  [2400, 0.18],
  [2100, 0.23],
  [2800, 0.28],
]
/**
 * A ping lasts 0.16 s and the next follows after 0.04 or 0.05 s, so up to four overlap. At 0.12
 * each their sum stays below full volume.
 */
export const coins: Sound = (context, now) =>
  pings.forEach(([pitch, at]) =>
    tone(
      context,
      'sine',
      [[pitch, 0]],
      [
        [0, 0],
        [0.12, 0.01, 'lin'],
        [0.0001, 0.15, 'exp'],
      ],
      now + at,
      0.16,
    ),
  )

/** The noise of sparse clicks. It is made once and used for each crackle. */
let crackle: AudioBuffer | undefined
/**
 * The buffer belongs to no context and outlives a closed one, but it is made anew when the sample
 * rate differs, since its length is counted in samples.
 */
function crackleOf(context: AudioContext): AudioBuffer {
  if (crackle?.sampleRate === context.sampleRate) return crackle
  crackle = context.createBuffer(1, Math.floor(context.sampleRate * 0.3), context.sampleRate)
  const samples = crackle.getChannelData(0)
  // At 48000 samples a second there are 14400 of them, about 259 of which become clicks of random
  // height; the rest are silent.
  for (let at = 0; at < samples.length; at++) samples[at] = Math.random() < 0.018 ? Math.random() * 2 - 1 : 0
  return crackle
}

let lastExplosion = 0
/** Several bursts at the same moment sound like one. */
export const explosion: Sound = (context, now) => {
  // The clock of a new context begins at 0 again. If the last burst was at 40 and `now` is 2, the
  // second condition lets the sound through instead of muting it for 38 seconds.
  if (now - lastExplosion < 0.15 && now >= lastExplosion) return
  lastExplosion = now
  // Three layers make the bang: a deep thump that falls in pitch, a very short bright crack, and
  // the crackle of sparks.
  tone(
    context,
    'sine',
    [
      [160, 0],
      [35, 0.4, 'exp'],
    ],
    [
      [0.7, 0],
      [0.01, 0.45, 'exp'],
    ],
    now,
    0.5,
  )
  tone(
    context,
    'triangle',
    [
      [2200, 0],
      [300, 0.08, 'exp'],
    ],
    [
      [0.35, 0],
      [0.01, 0.08, 'exp'],
    ],
    now,
    0.1,
  )
  const source = Object.assign(context.createBufferSource(), { buffer: crackleOf(context) })
  const filter = Object.assign(context.createBiquadFilter(), { type: 'highpass' as const })
  // Weakens what lies below 2600 Hz, which keeps the crackle apart from the thump.
  filter.frequency.value = 2600
  const volume = context.createGain()
  follow(
    volume.gain,
    [
      [0.28, 0],
      [0.001, 0.3, 'exp'],
    ],
    now,
  )
  source.connect(filter).connect(volume).connect(context.destination)
  source.start(now)
  // The buffer runs out after 0.3 s, so this stop is merely an upper limit.
  source.stop(now + 0.35)
}
