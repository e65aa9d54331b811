/** What the display shows until it is given real figures. */
const names = Array.from({ length: 11 }, (_, at) => `${at + 1}张小明`)

/**
 * `at` runs from 0 to 10, so the ages go from 21 to 31.
 */
export const members = names.map((name, at) => ({ name, age: 21 + at, sex: '男', city: '广州' }))
/**
 * The kinds take turns, beginning with 白拿团 at 0. `toFixed` turns the sums into text with one
 * decimal, from '10.9' to '20.9'.
 */
export const purchases = names.map((name, at) => ({
  name,
  gwtype: at % 2 ? '白吃团' : '白拿团',
  money: (10.9 + at).toFixed(1),
  shop: '示例门店',
}))

/**
 * The value is text and is shown as it stands.
 */
type Figures = [value: string, caption: string][]
export const local: Figures = [
  ['1824', '商户入驻数'],
  ['1920', '门店营销员'],
  ['1920', '奖励金发放'],
  ['1824', '订单总数'],
  ['1920', '待核销份数'],
  ['1920', '已核销份数'],
  ['1824', '平台收入'],
  ['1920', '商户收入'],
  ['1920', '商户提现'],
]
export const totals: Figures = [
  ['12581189', '本地生活下单总额'],
  ['3912410', '线上抽奖下单总额'],
]
export const users: Figures = [
  ['1824', '今日新增'],
  ['1920', '今日访客'],
  ['1920', '总注册用户'],
]

/**
 * Here the name comes first and the value is a number. The values are no percentages: both lists
 * add up to 174.
 */
type Slices = [name: string, value: number][]
export const consumption: Slices = [
  ['白拿团', 65],
  ['白吃团', 33],
  ['特价引流团', 44],
  ['其他', 32],
]
export const trades: Slices = [
  ['快食简餐', 65],
  ['家常菜', 33],
  ['粥粉面馆', 44],
  ['其他', 32],
]
