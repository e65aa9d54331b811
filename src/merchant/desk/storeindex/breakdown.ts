import type { Figures } from './figures'

/** The ways in which a shop sells, in the order of their tabs. */
export const channels = ['收银机点单', '到店', '外卖'] as const

/** A figure that can be split up: ten times the channel, counted from 1, and 0 for pieces or 1 for money. */
export const codeOf = (channel: number, isMoney: boolean) => (channel + 1) * 10 + Number(isMoney)

export interface Line {
  label: string
  value: number
  /** How long the figure may be before it gets a unit. */
  limit?: number
  isStrong?: boolean
  /** Money that went back. */
  isBack?: boolean
  /** What it comes from in turn. */
  parts?: { label: string; value: number }[]
}
type Named = readonly [label: string, value: number, limit?: number]
const lines = (...rows: Named[]): Line[] => rows.map(([label, value, limit = 6]) => ({ label, value, limit }))

const refunded = (value: number): Line => ({ label: '退款', value, isBack: true })
const moneyOf = ({ amountList }: Figures['total']['inAppData']) => [
  [
    ...lines(['下单金额', amountList.orderAmount], ['红包发放', amountList.redAmount], ['实收金额', amountList.payInAmount]),
    refunded(amountList.refund),
  ],
]
const groups: Record<number, (figures: Figures) => Line[][]> = {
  10({ total: { cashierData } }) {
    const { copyCnt, refundCnt } = cashierData.copyList
    return [lines(['收银机下单份数', copyCnt], ['收银机退款份数', refundCnt])]
  },
  11({ total: { cashierData } }) {
    const { wxAmount, aliPayAmount, memberAccountIncome, cashAmount, refund } = cashierData.amountList
    return [
      [
        ...lines(['微信支付', wxAmount], ['支付宝支付', aliPayAmount], ['会员储值支付', memberAccountIncome], ['现金支付', cashAmount]),
        refunded(refund),
      ],
    ]
  },
  20({ total, atShop }) {
    const tables = atShop.scanCntList.map(({ tableNum, tableCnt }) => ({ label: `${tableNum}桌份数`, value: tableCnt }))
    return [
      [
        { label: '扫码点单份数', value: atShop.scanCnt, limit: 6, parts: tables },
        ...lines(['预约订单份数', atShop.orderCnt], ['已核销订单份数', atShop.verifyCnt, 4]),
        { label: '待核销订单份数', value: atShop.pendingCnt, limit: 4, isStrong: true },
      ],
      lines(
        ['多等级抽奖份数', atShop.multiAwardCount],
        ['即时开奖份数', atShop.quickCnt],
        ['满团开奖份数', atShop.fullCnt],
        ['一元购币(券)送抽奖份数', atShop.oneYuanCnt, 4],
        ['直购份数', atShop.newDirCnt],
        ['优惠套餐份数', atShop.directCnt],
        ['赠品订单份数', atShop.presentCnt],
        ['新人订单份数', atShop.newCnt],
      ),
      lines(['退款订单份数', total.inAppData.copyList.refundCnt]),
    ]
  },
  21: ({ total }) => moneyOf(total.inAppData),
  30: ({ total, takeaway }) => [
    lines(
      ['多等级抽奖份数', takeaway.multiAwardCount],
      ['即时开奖份数', takeaway.quickCnt],
      ['满团开奖份数', takeaway.fullCnt],
      ['特价引流团份数', takeaway.specialCnt, 4],
      ['直购份数', takeaway.newDirCnt],
      ['新人订单份数', takeaway.newCnt],
    ),
    lines(['退款订单份数', total.outAppData.copyList.refundCnt]),
  ],
  31: ({ total }) => moneyOf(total.outAppData),
}

/** What a figure consists of, in groups. */
export const breakdownOf = (code: number, figures: Figures) => groups[code]?.(figures) ?? []
