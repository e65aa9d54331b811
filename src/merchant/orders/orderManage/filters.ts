interface Option {
  value: number
  text: string
}
/** What is not narrowed down is asked by nothing. */
export const any = -1
const all: Option = { value: any, text: '全部' }
const of = (options: Record<number, string>): Option[] => [
  all,
  ...Object.entries(options).map(([value, text]) => ({ value: Number(value), text })),
]

export const mainTypes = of({ 1: '到店订单', 2: '外卖订单', 3: '收银机订单', 4: '扫码点餐' })
const secondTypes: Record<number, Option[]> = {
  1: of({ 5: '核销订单', 6: '预约订单' }),
  4: [all, { value: 8, text: '扫码点餐先付费' }, { value: 7, text: '扫码点餐后付费' }],
}
/** By kind: orders of a table are closed with another number than those of the till. */
const states: Record<number, Option[]> = {
  2: of({ 8: '待接单', 9: '待出餐', 10: '配送中', 11: '异常订单', 12: '已完成', 13: '已退款' }),
  3: [all, { value: 17, text: '已结账' }, { value: 13, text: '已退款' }],
  5: of({ 2: '待核销', 3: '已核销', 4: '已失效', 13: '已退款' }),
  6: of({ 5: '今日已预约', 6: '明日已预约', 7: '已完成', 13: '已退款' }),
  7: [all, { value: 14, text: '待结账' }, { value: 12, text: '已结账' }, { value: 13, text: '已退款' }],
  8: of({ 12: '已结账', 13: '已退款' }),
}
export const sorts: Option[] = [
  { value: any, text: '创建时间' },
  { value: 1, text: '最新订单在上' },
  { value: 2, text: '最新订单在下' },
  { value: 3, text: '销售额从高到低' },
  { value: 4, text: '销售额从低到高' },
]

/** What the merchant has chosen, by the server's numbers. */
export interface Filter {
  orderType: number
  secondType: number
  orderStat: number
  sort: number
}
export const everything: Filter = { orderType: any, secondType: any, orderStat: any, sort: any }

/** The write-off leads to what waits to be handed over (`wo` 0), or was. */
export const filterFor = (mt: number, wo: number): Filter =>
  mt === 1 ? { orderType: 1, secondType: 5, orderStat: wo === 0 ? 2 : 3, sort: any } : everything

/** Nothing where a kind has no kinds below it. */
export const secondTypesOf = ({ orderType }: Filter) => secondTypes[orderType]
/** Nothing until it is known which kind of orders is meant. */
export const statesOf = ({ orderType, secondType }: Filter) => states[secondType > 0 ? secondType : orderType]

/** How the server is asked for them. */
export function askedBy({ orderType, secondType, orderStat, sort }: Filter) {
  const category = secondType > 0 ? secondType : orderType
  return {
    ...(category > 0 && { orderCategory: category }),
    ...(orderStat > 0 && { orderStatus: orderStat }),
    ...(sort > 0 && { sortType: sort }),
  }
}
