import { GWPrizeKind } from '../terms'
import { clsCall } from '@/core/answer'
import { numToChinese } from '@/core/numerals'
import { getDBColInt, getDBColStr, getSourceType, idOf } from '@/core/values'
import type { SpellGrade } from './wonPrizes'
import { fields, firstPicture, listOf, money, type RawRow } from '../rows'

/** A place that an order has in a draw, and what the draw has brought it. Money is in yuan. */
export type OrderDraw = ReturnType<typeof drawOf>

/** Its `type` is a `WonPrize`. */
const prizeOf = (row: RawRow) => ({
  ...fields(row, ['type', 'prizeCount'], getDBColInt),
  productId: idOf(row.productId),
  money: money(row.money),
  productName: getDBColStr(row.prizeName),
  productPhotos: row.prizePhotos ? firstPicture(row.prizePhotos) : '',
})

const gradeOf = (row: RawRow) => {
  const [gradeValue, gradeType] = [getDBColInt(row.gradeValue), getDBColInt(row.gradeType)]
  return {
    ...fields(row, ['spellGradeId', 'prizeCount'], getDBColInt),
    gradeValue,
    gradeStrValue: numToChinese(gradeValue),
    gradeType,
    gradeRedPacket: money(row.gradeRedPacket),
    productName: gradeType === GWPrizeKind.goods ? getDBColStr(row.productName) : '',
    productPhotos: gradeType === GWPrizeKind.goods ? firstPicture(row.productPhotos) : '',
    gradeHXstat: getDBColInt(row.isHx),
  } satisfies SpellGrade & Record<string, unknown>
}

const wholes = [
  'oid',
  'periods',
  'periodsid',
  'pstatus', // The state of the period; `issp` is that of an instant draw.
  'issp',
  'prizeType',
  'mark',
  'winMark',
  'win', // 1: he gets the goods.
  'isbc', // 1: the big prize.
  'periodsSwitch', // 1: the shop itself hands the big prize out.
  'isrd',
  'isrdsm',
  'checked', // 1: the buyer has seen it.
  'gradeValue',
] as const

export const drawOf = (row: RawRow) => ({
  ...fields(row, ['orderId', 'sn'], getDBColStr),
  ...fields(row, wholes, getDBColInt),
  // `retmoney` is what was paid for a free meal: its winner has it back.
  ...fields(row, ['redmoney', 'redmoneysm', 'retmoney'], money),
  spellType: getSourceType(getDBColInt(row.spellType)),
  prizes: listOf(row.prizeRecordList).map(prizeOf),
  grade: row.spellGrade && typeof row.spellGrade === 'object' ? gradeOf(row.spellGrade as RawRow) : null,
})

/** The draws of one payment. Some prizes are fetched in the shop: so many still wait there, so many were handed out. */
export interface OrderDraws {
  remainAwardCount: number
  usedAwardCount: number
  list: RawRow[] | null
}
export const getNewGWOrderList = clsCall('getNewGWOrderList', {
  cls: 'product_goodtype',
  action: 'QuerySpellOrder_new',
  label: '获取拼团订单列表',
  paging: 'pSize?',
  answer: ({ data }: { data: Partial<OrderDraws> | null }) => ({
    ...fields({ ...data }, ['remainAwardCount', 'usedAwardCount'], getDBColInt),
    list: listOf(data?.list).map(drawOf),
  }),
})
