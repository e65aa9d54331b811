import { createRequire } from 'node:module'
import { encodeQR } from 'qr'
import { escaped } from '../send'

/**
 * Sample pictures, drawn from their own address: `sample/product/mint~bubble-tea~lemon.png` is a bubble tea with a lemon
 * on a mint ground. The same address always gives the same picture.
 * The things are from Noto Emoji (Copyright Google, Apache License 2.0), the signs from Phosphor Icons (MIT).
 */

/** Where a picture is kept, as the rows name it. The ending is one that the client takes for a picture. */
export const samplePicture = (kind: keyof typeof compositions, ...parts: string[]) => `lmv_upload/sample/${kind}/${parts.join('~')}.png`

interface IconSet {
  icons: Record<string, { body: string }>
  aliases: Record<string, { parent: string }>
}
// Read when the first picture is asked for: the set of things has 25 MB.
const sets = new Map<string, IconSet>()
function iconBody(set: 'noto' | 'ph', name: string): string {
  if (!sets.has(set)) sets.set(set, createRequire(import.meta.url)(`@iconify-json/${set}/icons.json`))
  const { icons, aliases } = sets.get(set)!
  const icon = icons[name] ?? icons[aliases[name]?.parent]
  if (!icon) throw new Error(`No drawing is called ${name}`)
  // Drawings share the names of their gradients.
  return icon.body.replace(/(\bid="|url\(#|href="#)/g, `$1${name}-`)
}

export const svg = (width: number, height: number, ...content: string[]) =>
  `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content.join('')}</svg>`

/** A drawing with its middle at x, y. */
const placed = (body: string, box: number, x: number, y: number, size: number, tilt = 0) =>
  `<g transform="translate(${x} ${y}) rotate(${tilt}) scale(${size / box}) translate(${-box / 2} ${-box / 2})">${body}</g>`
export const thing = (name: string, x: number, y: number, size: number, tilt = 0) => placed(iconBody('noto', name), 128, x, y, size, tilt)
export const sign = (name: string, x: number, y: number, size: number, colour = '#1C1914') =>
  `<g color="${colour}">${placed(iconBody('ph', name).replace(/opacity="\.2"/g, 'fill="#FFDF00"'), 256, x, y, size)}</g>`

const rect = (x: number, y: number, width: number, height: number, fill: string, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="${fill}" ${more}/>`
const ellipse = (x: number, y: number, rx: number, ry: number, fill: string, more = '') =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}" ${more}/>`
const gradient = (id: string, from: string, to: string, direction = 'x2="0" y2="1"') =>
  `<linearGradient id="${id}" ${direction}><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`

const tones: Record<string, [light: string, base: string, table: string]> = {
  butter: ['#FFF8DF', '#FFEBAE', '#F7D983'],
  peach: ['#FFF1E6', '#FFDDC4', '#F3BF9A'],
  rose: ['#FFEFED', '#FBD6D2', '#EDB3AD'],
  mint: ['#F0F8EA', '#D5EBCF', '#AFD4A8'],
  sky: ['#EDF5F9', '#CFE4EE', '#A7CADB'],
  stone: ['#F8F4EC', '#EAE2D3', '#D3C7B1'],
}
const ground = (width: number, height: number, [light, base]: string[]) =>
  gradient('ground', light, base) + rect(0, 0, width, height, 'url(#ground)')

const softShadow = `<radialGradient id="shadow"><stop stop-color="#4A2E12" stop-opacity=".42"/><stop offset="1" stop-color="#4A2E12" stop-opacity="0"/></radialGradient>`
const shadow = (x: number, y: number, width: number) => ellipse(x, y, width / 2, width / 9, 'url(#shadow)')

/** Where the ingredients lie around a dish, in parts of the shorter side, and how they are tilted. */
const corners = [
  { x: 0.36, y: 0.27, size: 0.23, tilt: 10, lies: true },
  { x: -0.36, y: 0.25, size: 0.21, tilt: -12, lies: true },
  { x: -0.35, y: -0.29, size: 0.17, tilt: -16, lies: false },
  { x: 0.35, y: -0.27, size: 0.16, tilt: 14, lies: false },
]
function served(width: number, height: number, [tone, dish, ...ingredients]: string[]) {
  const side = Math.min(width, height)
  const [x, y] = [width / 2, height * 0.54]
  const around = ingredients.map((name, i) => {
    const { size, tilt, lies, ...at } = corners[i]
    const place = { x: x + at.x * side, y: y + at.y * side }
    return (
      (lies ? shadow(place.x, place.y + size * side * 0.48, size * side * 1.25) : '') + thing(name, place.x, place.y, size * side, tilt)
    )
  })
  return svg(
    width,
    height,
    softShadow,
    ground(width, height, tones[tone]),
    ellipse(x, height * 1.12, Math.max(width * 0.78, side * 0.9), height * 0.42, tones[tone][2], 'opacity=".72"'),
    shadow(x, y + side * 0.27, side * 0.74),
    thing(dish, x, y, side * 0.62),
    ...around,
  )
}

/** A shop's own colour, on its awning, with the tone of its wall and counter. */
const awnings: Record<string, [colour: string, tone: string]> = {
  red: ['#D9402F', 'peach'],
  green: ['#3B8E5E', 'mint'],
  blue: ['#5B7090', 'stone'],
  ochre: ['#C68A2B', 'butter'],
  teal: ['#2C8797', 'sky'],
  plum: ['#99466B', 'rose'],
}
/** The best dish stands in the middle of the counter, the other things beside it. */
function shopFront(width: number, height: number, stripes: number, [awning, dish, ...others]: string[]) {
  const [colour, tone] = awnings[awning]
  const [stripe, fall, shopId] = [width / stripes, height * 0.2, height * 0.81]
  const scallops = Array.from(
    { length: stripes },
    (_, i) => `<path d="M${i * stripe} 0v${fall}a${stripe / 2} ${stripe / 2} 0 0 0 ${stripe} 0V0z" fill="${i % 2 ? '#FFF8EC' : colour}"/>`,
  )
  const size = height * 0.25
  const beside = others.map((name, i) => {
    const step = (width / 2 - size * 0.7) / Math.ceil(others.length / 2)
    const x = width / 2 + (i % 2 ? 1 : -1) * (step * (Math.floor(i / 2) + 1))
    return thing(name, x, shopId - size * 0.4, size)
  })
  return svg(
    width,
    height,
    ground(width, height, tones[tone]),
    rect(0, 0, width, fall + stripe / 2 + height * 0.02, '#6B4A2A', 'opacity=".13"'),
    ...scallops,
    rect(0, 0, width, height * 0.05, '#000', 'opacity=".11"'),
    rect(0, shopId, width, height - shopId, tones[tone][2]),
    thing(dish, width / 2, height * 0.59, height * 0.48),
    ...beside,
  )
}

const words = (text: string, x: number, y: number, size: number, colour: string, weight = 400) =>
  `<text x="${x}" y="${y}" font-size="${size}" font-weight="${weight}" fill="${colour}" font-family="system-ui,-apple-system,'PingFang SC','Noto Sans SC','Noto Sans CJK SC',sans-serif">${escaped(text)}</text>`

/** Words at the left in two lines, one large thing at the right with two small ones at its feet. */
function banner([tone, title, line, large, left, right]: string[], button = '去看看') {
  const night = tone === 'night'
  const [light, base] = night ? ['#37301F', '#211C15'] : tones[tone]
  return svg(
    732,
    264,
    gradient('ground', light, base, 'x2="1" y2="1"') + rect(0, 0, 732, 264, 'url(#ground)'),
    `<radialGradient id="glow"><stop stop-color="${night ? '#FFDF00' : '#fff'}" stop-opacity="${night ? 0.5 : 0.9}"/><stop offset="1" stop-color="${night ? '#FFDF00' : '#fff'}" stop-opacity="0"/></radialGradient>`,
    ellipse(560, 140, 210, 190, 'url(#glow)'),
    words(title, 40, 106, 46, night ? '#fff' : '#1C1914', 700),
    words(line, 40, 152, 26, night ? '#E9E2D2' : '#595248'),
    button && rect(40, 180, 150, 46, '#FFDF00', 'rx="23"') + words(button, 79, 211, 24, '#1C1914', 700),
    thing(large, 560, 136, 208),
    left ? thing(left, 428, 196, 88, -14) : '',
    right ? thing(right, 676, 202, 74, 8) : '',
  )
}

const centred = (text: string, y: number, size: number, weight: number) =>
  words(text, (780 - text.length * size) / 2, y, size, '#1C1914', weight)
/** A whole phone screen: two lines of words over a served dish. */
const guidePage = ([title, line, ...parts]: string[]) =>
  served(780, 1688, parts).replace('</svg>', `${centred(title, 380, 72, 700)}${centred(line, 460, 34, 400)}</svg>`)

/** To be passed on. At its foot lies the code of who does so. */
const poster = ([code, title, line, ...parts]: string[]) =>
  svg(
    780,
    1040,
    served(780, 900, parts),
    centred(title, 118, 72, 700),
    centred(line, 180, 34, 400),
    rect(0, 780, 780, 260, '#fff'),
    code && `<g transform="translate(40 810)">${codeOf(code).replace('<svg', '<svg width="200" height="200"')}</g>`,
    words('长按识别二维码', 280, 900, 40, '#1C1914', 700),
    words('第一单有专享价，和我一起拼', 280, 952, 30, '#595248'),
  )
/** On white: it is also looked at on a dark ground. */
const codeOf = (text: string, site = '') =>
  encodeQR(site + Buffer.from(text, 'base64url').toString(), 'svg', { border: 1 }).replace('<svg', '<svg style="background:#fff"')

const person = ([tone, face]: string[]) =>
  svg(
    240,
    240,
    `<clipPath id="round"><circle cx="120" cy="120" r="120"/></clipPath>`,
    `<g clip-path="url(#round)">${ground(240, 240, tones[tone])}${thing(face, 120, 146, 210)}</g>`,
  )

/** A paper with a title and what stands on it, line by line. */
const paper = ([title, ...lines]: string[]) =>
  svg(
    856,
    540,
    ground(856, 540, tones.stone),
    rect(28, 28, 800, 484, '#fff', 'rx="20"'),
    words(title, 68, 104, 40, '#1C1914', 700),
    // A long address is written smaller.
    ...lines.map((line, at) => words(line, 68, 170 + at * 52, Math.min(28, 740 / line.length), '#595248')),
  )

const compositions = {
  /** tone, dish, two to four ingredients */
  product: (parts: string[]) => served(480, 480, parts),
  /** the same, wide */
  detail: (parts: string[]) => served(780, 440, parts),
  /** awning, best dish, two things beside it */
  shop: (parts: string[]) => shopFront(336, 336, 8, parts),
  /** awning, best dish, four things beside it */
  front: (parts: string[]) => shopFront(732, 326, 12, parts),
  /** "night" or a tone, title, line, large thing, two small things */
  banner: (parts: string[]) => banner(parts),
  /** the same for one that leads nowhere */
  strip: (parts: string[]) => banner(parts, ''),
  /** title, line, then as for a product */
  guide: guidePage,
  /** tone, face */
  person,
  /** one thing alone */
  thing: ([name]: string[]) => svg(128, 128, thing(name, 64, 64, 128)),
  /** what it says, as base64 that addresses can hold */
  code: ([text]: string[]) => codeOf(text),
  /** likewise a page of the site that shows it */
  link: ([page]: string[], site: string) => codeOf(page, site),
  /** the same, or nothing, then as for a guide */
  poster,
  /** its title, then what it says: "姓名：王芳" */
  paper,
}

/** The picture of an address like `product/mint~bubble-tea~lemon`, for the site at `site`. */
export function draw(kind: string, parts: string[], site = ''): string {
  if (!Object.hasOwn(compositions, kind)) throw new Error(`There are no pictures of the kind ${kind}`)
  return compositions[kind as keyof typeof compositions](parts, site)
}
