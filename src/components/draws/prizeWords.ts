import { drawResult, type PrizePacketEntry, type SpellGrade } from '@/services/groupbuy/wonPrizes'
import { GWPrizeKind } from '@/services/terms'

/** What a draw has brought, as the wheel shows it. Grades that are alike are counted (`cnt`). */
export interface DrawnPrizes {
  activeIdx: number
  redMoneyAmount: number
  gwbMoneyAmount: number
  spellGradeList: (SpellGrade & { cnt: number })[]
  prizePacketList: readonly PrizePacketEntry[]
  /** The shop itself pays the big prize: it doesn't arrive in the wallet. */
  isByHand: boolean
  /** The goods come as a parcel: nobody has to fetch them. */
  isSent: boolean
}
export const nothing: DrawnPrizes = {
  activeIdx: 0,
  redMoneyAmount: 0,
  gwbMoneyAmount: 0,
  spellGradeList: [],
  prizePacketList: [],
  isByHand: false,
  isSent: false,
}

type Kind = 'money' | 'coins' | 'goods'
interface WonLine {
  kind: Kind
  label: string
  text: string
}

const alone: Record<Kind, { title: string; arrival: string; note: string; button: string }> = {
  money: { title: '现金红包', arrival: '红包自动到账钱包', note: '可用于下次点餐抵扣或直接提现', button: '马上提现' },
  coins: { title: '禾木集购物币', arrival: '购物币自动到账钱包', note: '可用于下次点餐抵扣', button: '开心收下' },
  goods: { title: '免单实物奖', arrival: '', note: '凭本次订单号出示给店员核销即可提货', button: '开心收下' },
}
const byHand = { arrival: '大奖请到门店找服务员领取', note: '由门店核对后手动发放', button: '开心收下' }
const together: Record<Kind, string> = { money: '红包可提现', coins: '购物币可抵扣', goods: '实物凭单领取' }

/** What its winner has paid for is no present. */
const bought = { ...alone.goods, title: '商品' }

/** The texts of the card with the prizes. */
export function cardOf({ activeIdx, redMoneyAmount, gwbMoneyAmount, spellGradeList, prizePacketList, isByHand, isSent }: DrawnPrizes) {
  const goods = [
    ...spellGradeList.filter(({ gradeType }) => gradeType === GWPrizeKind.goods).map(({ productName, cnt }) => `${productName}x${cnt}`),
    ...prizePacketList.map(({ productName, prizeCount }) => `${productName}x${prizeCount}`),
  ]
  const lines: WonLine[] = [
    ...(redMoneyAmount > 0 ? [{ kind: 'money' as const, label: '现金红包', text: `￥${redMoneyAmount}` }] : []),
    ...(gwbMoneyAmount > 0 ? [{ kind: 'coins' as const, label: '购物币', text: `${gwbMoneyAmount}枚` }] : []),
    ...goods.map(text => ({ kind: 'goods' as const, label: '实物好礼', text })),
  ]
  const kinds = [...new Set(lines.map(({ kind }) => kind))]
  const hasBoughtAll = goods.length > 0 && goods.length === prizePacketList.filter(({ isBought }) => isBought).length
  const only = kinds.length > 1 ? undefined : hasBoughtAll ? bought : alone[kinds[0]]
  /** What is sent need not be fetched. */
  const toTake = kinds.filter(kind => kind !== 'goods' || !isSent)
  const isBig = activeIdx === drawResult.big
  return {
    title: isBig ? '手气爆棚' : '幸运降临',
    subtitle: only ? `恭喜您抽中${isBig && kinds[0] !== 'goods' ? '大额' : ''}${only.title}` : '恭喜您抽中连环组合大奖',
    lines,
    hasSeveralKinds: kinds.length > 1,
    arrival: only?.arrival ?? toTake.map(kind => together[kind]).join('.'),
    note: (toTake.length && only?.note) || '',
    button: only?.button ?? '开心收下',
    ...(isByHand && byHand),
  }
}
