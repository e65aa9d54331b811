import { ownCall, restCall, sent } from '@/core/answer'
import { ask } from '@/core/ask'
import { accMul, sumOf } from '@/core/money'
import type { WantedPage } from '@/core/outcome'
import { getSysImgUrl, getSysRelativeImgUrl } from '@/core/pictures'
import { getDBColInt, getDBColIntDecimal, getDBColStr, isNull } from '@/core/values'
import { GWType, isAmount } from '../terms'
import { fields, listOf, money, type RawRow } from '../rows'
import { savingCall } from './savingCall'
import { firstPhoto, lowestPrice } from './productSpecs'

// How a product is sold: its draws, and its package. Money is in yuan here, and pictures have their whole address.

/** A grade of a draw: `gradeNum` buyers win what `gradeType` says. `id` is 0 until it is saved, and with `invalid` 1 it is removed. */
export type SpellGrade = ReturnType<typeof gradeOf>
export function gradeOf(row: RawRow) {
  const gradeType = getDBColInt(row.gradeType)
  return {
    ...fields(row, ['id', 'spellId', 'gradeValue', 'gradeNum', 'invalid'], getDBColInt),
    gradeType,
    /** Yuan or coins. */
    gradeRedPacket: isAmount(gradeType) ? getDBColIntDecimal(row.gradeRedPacket, 2) : 0,
    productName: getDBColStr(row.productName),
    productPhotos: isAmount(gradeType) ? '' : getSysImgUrl(getDBColStr(row.productPhotos)),
  }
}
const gradeBody = ({ gradeRedPacket, productPhotos, ...grade }: SpellGrade) => ({
  ...grade,
  gradeRedPacket: isAmount(grade.gradeType) ? Math.round(accMul(gradeRedPacket, 100)) : 0,
  productPhotos: isAmount(grade.gradeType) ? '' : getSysRelativeImgUrl(productPhotos),
})

export const winnersOf = (grades: SpellGrade[]) => sumOf(grades, ({ gradeNum, invalid }) => (invalid ? 0 : gradeNum))

const wholes = [
  ...(['id', 'companyId', 'type', 'totalNum', 'redSet', 'bigType', 'lotteryNum', 'smallType', 'successNum'] as const),
  ...(['receiveUser', 'writeOffType', 'writeOffDay', 'postponeDay', 'maxPeriods', 'maxNum', 'payMaxNum', 'sort', 'homeSort'] as const),
  ...(['status', 'comboNum', 'displaySwitch', 'downAppSwitch', 'periodsSwitch', 'lotteryMoneySwitch', 'successMoneySwitch'] as const),
]
const amounts = [
  ...(['totalRedMoney', 'totalShoppingCoin', 'bigRedMoney', 'bigShoppingCoin', 'smallRedMoney', 'smallShoppingCoin'] as const),
  ...(['couponMoney', 'lotteryCouponMoney', 'successCouponMoney'] as const),
]

/** A way in which a product is sold. `id` is 0 until it is saved. */
export type SpellSetup = ReturnType<typeof setupOf>
export function setupOf(row: RawRow) {
  const spellGradeList = listOf(row.spellGradeList)
    .map(gradeOf)
    .filter(({ invalid }) => invalid === 0)
  const setup = fields(row, wholes, getDBColInt)
  const hasGrades = setup.type === GWType.grades && spellGradeList.length > 0
  return {
    ...setup,
    ...fields(row, amounts, money),
    ...fields(row, ['productId', 'bigProductId', 'bigPrizeName', 'smallProductId', 'smallPrizeName'], getDBColStr),
    ...fields(row, ['bigPrizeImage', 'smallPrizeImage'], path => getSysImgUrl(getDBColStr(path))),
    totalNum: hasGrades ? winnersOf(spellGradeList) : setup.totalNum,
    spellGradeList: hasGrades ? spellGradeList : [],
    /** A package is of all goods of the shop (0), or of those in `markList` (1). */
    scope: isNull(row.scope) ? null : getDBColInt(row.scope),
    markList: [] as MarkProduct[],
  }
}
export const setupBody = ({ spellGradeList, markList, ...setup }: SpellSetup) => ({
  ...setup,
  totalNum: setup.type === GWType.grades ? winnersOf(spellGradeList) : setup.totalNum,
  spellGradeList: spellGradeList.map(grade => gradeBody({ ...grade, spellId: setup.id })),
  ...(markList.length > 0 && { markList: preparePMLDPProductList(markList, 0, setup.id, setup.productId) }),
})

/** Answers the id of a new one. */
export const savePMProductLottery = savingCall('savePMProductLottery', {
  label: '保存商品抽奖',
  paths: ['app/spell/insert', 'app/spell/update'],
  isNew: ({ id }: SpellSetup) => id <= 0,
  body: setupBody,
})
/** Deletes the setups with these ids. */
export const delGWBatch = restCall('delGWBatch', {
  path: 'app/spell/delBatch',
  label: '批量删除拼团',
  record: sent<number[]>(),
  answer: () => null,
})

// ---- The goods that a package is good for ----

/** One of them, as the server keeps it: in the setup `spellId` of the product `markProductId`. */
export interface Mark {
  id: number
  productId: string
  companyId: number
  invalid: number
  spellId: number
  markProductId: string
}
/** As it is shown. `id` is 0 until it is saved. */
export type MarkProduct = ReturnType<typeof markOf> & Partial<Mark>
const markOf = (row: RawRow) => ({
  id: getDBColInt(row.markId),
  productId: getDBColStr(row.id),
  productName: getDBColStr(row.productName),
  photo: firstPhoto(row.photos),
  companyId: getDBColInt(row.companyId),
  price: lowestPrice(row.detailList),
})
export const preparePMLDPProductList = (rows: readonly MarkProduct[], invalid: number, spellId: number, markProductId: string): Mark[] =>
  rows.map(({ id, productId, companyId }) => ({ id, productId, companyId, invalid, spellId, markProductId }))

type Package = Pick<Mark, 'companyId' | 'spellId'> & Partial<Pick<Mark, 'invalid' | 'markProductId'>>
const selectMarks = restCall('getPMLDPProductList', {
  path: 'app/markproduct/selectMarkProduct',
  label: '获取直购商品列表',
  record: sent<Package>(),
  answer: ({ data }: { data: RawRow | null }) => ({
    scope: getDBColInt(data?.scope),
    checkedList: listOf(data?.checkedList).map(markOf),
    uncheckedList: listOf(data?.uncheckedList).map(markOf),
  }),
})
/** The goods of a package, and a page of the others that the shop has. */
export const getPMLDPProductList = ownCall('getPMLDPProductList', (wanted: Package, { size, index }: WantedPage) =>
  ask(selectMarks, wanted, { pageSize: size, pageIndex: index }),
)
/** Changes what a package is good for: adds and removes goods, if any are named. */
export const savePMLDPProductList = restCall('savePMLDPProductList', {
  path: 'app/markproduct/changeMark',
  label: '保存直购商品列表',
  record: sent<Pick<Mark, 'companyId' | 'spellId' | 'markProductId'> & { scope: number; saveList?: Mark[]; updateList?: Mark[] }>(),
  answer: () => null,
})
