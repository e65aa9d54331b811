/*
 * Draws the system's pictures as SVG from nothing but their names: the first row whose pattern
 * occurs in the name supplies the drawing, and noPicture steps in when there is none. Because rows
 * are tried in order, 'wx_logo' gets the green tile and not the storefront.
 */
import { sign, svg, thing } from './pictures'

const ground = (fill: string, radius = 0) => `<rect width="240" height="240" rx="${radius}" fill="${fill}"/>`
const tile = (fill: string, content: string) => svg(240, 240, ground(fill, 54), content)
const alone = (name: string) => svg(240, 240, thing(name, 120, 120, 220))
const icon = (name: string) => svg(96, 96, sign(name, 48, 48, 88))

/** A deployment keeps the system's own pictures in its folder `images`. Here their names say what to draw. */
const drawings: [names: RegExp, draw: () => string][] = [
  [/wx|wechat|pyq/, () => tile('#07C160', sign('wechat-logo-fill', 120, 120, 170, '#fff'))],
  [/zfb/, () => tile('#1677FF', '<text x="120" y="168" font-size="140" font-weight="700" text-anchor="middle" fill="#fff">支</text>')],
  [/head/, () => svg(240, 240, ground('#EAE2D3'), sign('user-fill', 120, 136, 190, '#fff'))],
  [/logo/, () => tile('#FFDF00', sign('storefront-fill', 120, 120, 150))],
  [/mptop100810/, () => tile('#1C1914', sign('squares-four-fill', 120, 120, 120, '#FFDF00'))],
  [/lottery|gwcommander/, () => alone('trophy')],
  [/redpe|_hb|recharge/, () => alone('red-envelope')],
  [/gwb/, () => alone('coin')],
  [/map|location|marker/, () => icon('map-pin-duotone')],
  [/fdt|zjzx|zdmx|zdtype/, () => icon('receipt-duotone')],
  [/ppp|nmti/, () => alone('shopping-bags')],
]
const noPicture = () => svg(240, 240, ground('#F3F0E9'), sign('image-duotone', 120, 120, 96, '#B9B1A3'))

/**
 * The search reads only the patterns; the chosen function runs once, at the end. `??` stands
 * inside the brackets so that an unknown name calls noPicture and not undefined.
 */
export const drawSystemPicture = (name: string) => (drawings.find(([names]) => names.test(name))?.[1] ?? noPicture)()
