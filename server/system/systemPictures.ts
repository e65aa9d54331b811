/*
 * Turns the name of a system picture into SVG text. The table of drawings is read from top to
 * bottom, and the function beside the first pattern that matches does the drawing; a name that
 * fits none gets a grey placeholder. Patterns match anywhere in a name and heed case, so a narrow
 * one has to stand above a broad one that would also match, as /sd_map/ does above /map/. The
 * entries are functions, so a call builds just the one drawing it needs.
 */
import { draw, sign, svg, thing } from './pictures'

/**
 * Fits only drawings of 240 by 240; a wider banner, such as the one for chph, brings its own rect.
 * With rx alone SVG uses the same value for ry, so the corners are evenly round, and a radius of 0
 * leaves them sharp.
 */
const ground = (fill: string, radius = 0) => `<rect width="240" height="240" rx="${radius}" fill="${fill}"/>`
/**
 * The content is handed over after the ground because SVG paints later elements on top of earlier
 * ones. A radius of 54 on a side of 240 is 22.5%.
 */
const tile = (fill: string, content: string) => svg(240, 240, ground(fill, 54), content)
/**
 * Has no ground, so whatever lies behind the picture shows around the object. 120 is half of the
 * side, and a size of 220 stays 20 below the full width.
 */
const alone = (name: string) => svg(240, 240, thing(name, 120, 120, 220))
/**
 * A smaller canvas of 96 with its middle at 48. No colour is passed, so that choice is left to
 * sign.
 */
const icon = (name: string) => svg(96, 96, sign(name, 48, 48, 88))

/** A deployment keeps the system's own pictures in its folder `images`. Here their names say what to draw. */
const drawings: [names: RegExp, draw: () => string][] = [
  // Of the data display: its ground, its title, the frame of a box, and the map, which lies in three layers on top of one another.
  [
    /sd_bg/,
    () =>
      svg(
        1920,
        1080,
        '<radialGradient id="glow"><stop stop-color="#0b2a8a"/><stop offset="1" stop-color="#000d4a"/></radialGradient>',
        '<rect width="1920" height="1080" fill="url(#glow)"/>',
      ),
  ],
  [/sd_head/, () => svg(1920, 90, '<path d="M0 60h520l50 28h780l50-28h520" fill="none" stroke="#37c2f0" stroke-width="2"/>')],
  [
    /sd_line/,
    () =>
      svg(460, 300, '<rect x="1" y="1" width="458" height="298" fill="#0b2a8a" fill-opacity=".35" stroke="#2a5bd0"/>').replace(
        'viewBox',
        'preserveAspectRatio="none" viewBox',
      ),
  ],
  [
    /sd_lbx/,
    () => svg(600, 600, ...[290, 230].map(r => `<circle cx="300" cy="300" r="${r}" fill="none" stroke="#2a5bd0" stroke-width="3"/>`)),
  ],
  [
    /sd_jt/,
    () => svg(600, 600, '<circle cx="300" cy="300" r="260" fill="none" stroke="#37c2f0" stroke-width="10" stroke-dasharray="180 92"/>'),
  ],
  [/sd_map/, () => svg(600, 600, sign('map-trifold-fill', 300, 300, 340, '#37c2f0'))],
  // Examples of how a photo has to be.
  [/jj_id01/, () => draw('paper', ['居民身份证', '姓名：示例', '住址：四角完整，文字清晰', '公民身份号码：无反光、无遮挡'])],
  [/fz_id02/, () => draw('paper', ['中华人民共和国居民身份证', '签发机关：示例', '有效期限：文字清晰'])],
  [/sqs01|bizauth/, () => draw('paper', ['业务办理授权函', '兹授权（姓名）办理商户号相关业务', '（打印填写，加盖公章）', '日期：90天内'])],
  [/wx|wechat|pyq/, () => tile('#07C160', sign('wechat-logo-fill', 120, 120, 170, '#fff'))],
  [/zfb/, () => tile('#1677FF', '<text x="120" y="168" font-size="140" font-weight="700" text-anchor="middle" fill="#fff">支</text>')],
  [/head|moren/, () => svg(240, 240, ground('#EAE2D3'), sign('user-fill', 120, 136, 190, '#fff'))],
  [/logo/, () => tile('#FFDF00', sign('storefront-fill', 120, 120, 150))],
  [/account_ys/, () => tile('#1C1914', sign('bank-fill', 120, 120, 150, '#FFDF00'))],
  [/taw_orderstat/, () => icon('moped-duotone')],
  [/mptop100810/, () => tile('#1C1914', sign('squares-four-fill', 120, 120, 120, '#FFDF00'))],
  [/gwcommander01/, () => alone('3rd-place-medal')],
  [/gwcommander02/, () => alone('2nd-place-medal')],
  [/gwcommander03/, () => alone('1st-place-medal')],
  [/gwcommander04/, () => alone('crown')],
  [/lottery/, () => alone('trophy')],
  [/redpe|_hb|recharge/, () => alone('red-envelope')],
  [/gwb/, () => alone('coin')],
  [/wdyass/, () => svg(240, 240, ground('#FFDDC4'), thing('pot-of-food', 120, 124, 160))],
  [
    /chph/,
    () =>
      svg(
        732,
        264,
        '<rect width="732" height="264" fill="#1C1914"/>',
        '<text x="48" y="122" font-size="56" font-weight="700" fill="#FFDF00">吃货排行</text>',
        '<text x="48" y="176" font-size="28" fill="#fff">吃得多，拼得多，奖也多</text>',
        thing('trophy', 590, 132, 180),
        thing('pot-of-food', 460, 186, 92, -12),
        thing('bubble-tea', 690, 196, 84, 12),
      ),
  ],
  [
    /syggxq2/,
    () =>
      svg(
        732,
        176,
        '<rect width="732" height="176" fill="#FFF8D1"/>',
        '<text x="48" y="84" font-size="40" font-weight="700" fill="#1C1914">好友来新人专区</text>',
        '<text x="48" y="128" font-size="26" fill="#595248">第一单有专享价，你也得返佣</text>',
        thing('red-envelope', 620, 92, 116, 10),
      ),
  ],
  [
    /dshopmall_pop/,
    () =>
      svg(
        732,
        440,
        '<rect width="732" height="440" fill="#FFF8D1"/>',
        thing('red-envelope', 366, 150, 190, 8),
        '<text x="366" y="320" font-size="44" font-weight="700" text-anchor="middle" fill="#1C1914">下单后自动参加抽奖</text>',
        '<text x="366" y="376" font-size="30" text-anchor="middle" fill="#595248">满员就开奖，没抽中退费发红包</text>',
      ),
  ],
  // Whom to talk to: about working together, with a question, with a complaint.
  [/wwhhr|wcp_/, () => draw('code', [Buffer.from('https://example.com/contact').toString('base64url')])],
  [/iphone_doen/, () => alone('mobile-phone')],
  [/business_license/, () => draw('paper', ['营业执照', '名称：禾木集示例公司', '仅供本地试用'])],
  [/z_shi_cqian/, () => draw('paper', ['增值电信业务经营许可证', '公司名称：禾木集示例公司', '仅供本地试用'])],
  [/map|location|marker/, () => icon('map-pin-duotone')],
  // What has moved in a shop's account.
  [/ptkd/, () => icon('percent-duotone')],
  [/wmpsf|wmdd/, () => icon('moped-duotone')],
  [/(dd|wm|sy)tk/, () => icon('arrow-counter-clockwise-duotone')],
  [/sydd/, () => icon('cash-register-duotone')],
  [/dddd/, () => icon('storefront-duotone')],
  [/fdt_03\b/, () => icon('envelope-simple-duotone')],
  [/fdt_01\b/, () => icon('hand-withdraw-duotone')],
  [/fdt_043/, () => icon('hand-coins-duotone')],
  [/fdt|zjzx|zdmx|zdtype/, () => icon('receipt-duotone')],
  [/ppp|nmti/, () => alone('shopping-bags')],
]
/**
 * Takes no argument, like the functions in the table, so drawSystemPicture can call either in the
 * same way. An unknown name gives a visible picture instead of an exception.
 */
const noPicture = () => svg(240, 240, ground('#F3F0E9'), sign('image-duotone', 120, 120, 96, '#B9B1A3'))

/**
 * The first match wins: 'fdt_03' gets the envelope, while 'fdt_05' falls through to the receipt of
 * /fdt/. The patterns have no g flag, so test remembers no position between calls. For an unknown
 * name find gives undefined, `?.[1]` passes that on and `??` puts noPicture in its place before
 * the final brackets call it.
 */
export const drawSystemPicture = (name: string) => (drawings.find(([names]) => names.test(name))?.[1] ?? noPicture)()
