import { clsCall, dataOf, restCall, sent } from '@/core/answer'
import { getDBColInt, getDBColStr } from '@/core/values'
import { maskedName } from '../home/rankings'
import { fields, headPicture, listOf, money, type RawRow, switched } from '../rows'

/** A place in a period of a group buy, and what the draw has brought it. */
export type PeriodEntry = ReturnType<typeof entryOf>
const entryOf = (row: RawRow) => {
  const phone = getDBColStr(row.userPhone)
  return {
    // `prizeInfo` is "****" as long as nobody may know it.
    ...fields(row, ['orderId', 'prizeInfo', 'prizeValue', 'productImg', 'createDate'], getDBColStr),
    ...fields(row, ['groupOrderId', 'userId', 'companyId', 'pstatus', 'totalNum'], getDBColInt),
    prizeType: getDBColInt(row.prizeType),
    /** A `PrizePicture`. */
    prizeFlag: getDBColInt(row.prizeFlag) || getDBColInt(row.mark),
    userName: getDBColStr(row.userName) || maskedName(phone),
    phoneEnd: phone.slice(-4),
    headerImg: headPicture(row.headerImg),
    /** 1: the shop itself hands the big prize out. */
    periods_switch: switched(row.periodsSwitch),
    redmoneysm: money(row.redmoneysm),
  }
}

/** How the draw of a group buy's period (`periodId`) went. */
export type PeriodDraw = ReturnType<typeof drawOf>
const drawOf = ({ data }: { data: RawRow }) => ({
  status: getDBColInt(data.status),
  isFull: getDBColInt(data.full) === 1,
  entries: listOf(data.detailList).map(entryOf),
})
export const getGWDetailList = restCall('getGWDetailList', {
  path: 'app/spell/period-detail',
  label: '获取抽奖详情列表',
  answer: drawOf,
})
export const updateGWMulitSpellGrade = restCall('updateGWMulitSpellGrade', {
  path: 'app/spellGrade/update',
  label: '修改多等级抽奖信息',
  record: sent<object>(),
  answer: dataOf<unknown>(),
})

/** A picture that tells others what a draw has brought, with the code of its product. `stype` 1 shows money, 2 goods, 3 both. */
export const getPZhbspPicture = clsCall('getPZhbspPicture', {
  cls: 'main_WXQRCode',
  action: 'getPZhbspPicture',
  label: '获取分享宣传图',
  answer: dataOf<{ imageAddress: string }>(),
})
