import { restCall } from '@/core/answer'
import { getDBColInt } from '@/core/values'
import { money, type RawRow } from '../rows'

/** What a shop (`companyid`) has sold from `start` to `end`, by way of sale, and how it splits up. */

const partOf = (row: unknown, name: string) => ({ ...((row as RawRow | null | undefined)?.[name] as RawRow | null | undefined) })
/** Takes fields by the names that the server has for them. */
function taken<Names extends string>(row: RawRow, names: Readonly<Record<Names, string>>, read: (value: unknown) => number) {
  const pairs = Object.entries<string>(names).map(([name, sent]) => [name, read(row[sent])])
  return Object.fromEntries(pairs) as Record<Names, number>
}

/** Any part can be missing: nothing was sold there. */
function channelOf(channel: unknown) {
  const [buy, back] = [partOf(channel, 'buy'), partOf(channel, 'ref')]
  return {
    ...taken(buy, { orderCnt: 'cnt', copyCnt: 'num', customers: 'fk' }, getDBColInt),
    amount: money(buy.buy),
    /** Pieces, and amounts. */
    copyList: { copyCnt: getDBColInt(buy.numall), refundCnt: getDBColInt(back.num) },
    amountList: {
      ...taken(buy, { orderAmount: 'amt', redAmount: 'red', payInAmount: 'buy' }, money),
      ...taken(buy, { wxAmount: 'wx', aliPayAmount: 'zfb', cashAmount: 'xj', memberAccountIncome: 'memberAccountIncome' }, money),
      refund: money(back.amt),
    },
  }
}

export const shopStatTotalOf = (sums: RawRow) => ({
  ...taken(sums, { allOrderCnt: 'cnt', allCopyCnt: 'num', allCustomers: 'fk' }, getDBColInt),
  ...taken(sums, { allAmount: 'amt', allPayInAmount: 'buy' }, money),
  cashierData: channelOf(sums.syj),
  inAppData: channelOf(sums.dd),
  outAppData: channelOf(sums.wm),
})
export const getShopStatTotalData = restCall('getShopStatTotalData', {
  path: 'spellorder/QueryTpOrderSum',
  label: '获取店铺统计总数据',
  answer: ({ data }: { data: RawRow | null }) => data && shopStatTotalOf(data),
})

const copies = {
  orderCnt: 'yyd',
  verifyCnt: 'hxcnt',
  pendingCnt: 'hxno',
  newDirCnt: 'zgt',
  quickCnt: 'ljt',
  fullCnt: 'mkt',
  newCnt: 'new',
  specialCnt: 'tjt',
  oneYuanCnt: 'yyt',
  directCnt: 'tct',
  presentCnt: 'zpall',
  multiAwardCount: 'multiAwardCount',
}
/** How many pieces were sold of each kind. What was ordered by the codes on the tables is a number, or one for each table. */
export function shopStatDetailOf(counts: RawRow) {
  const { smd } = counts
  const byTable = typeof smd === 'object'
  return {
    ...taken(counts, copies, getDBColInt),
    scanCnt: getDBColInt(byTable ? partOf(counts, 'smd').total : smd),
    scanCntList: byTable
      ? Object.entries(partOf(smd, 'tableNum')).map(([name, count]) => ({
          tableNum: name.replace(/桌$/, ''),
          tableCnt: getDBColInt(count),
        }))
      : [],
  }
}
/** `way` is "70,71" for the shop and "72" for take-away. */
export const getShopStatDetailData = restCall('getShopStatDetailData', {
  path: 'spellorder/QueryTpOrderCnt',
  label: '获取店铺统计详情数据',
  answer: ({ data }: { data: RawRow | null }) => data && shopStatDetailOf(data),
})
