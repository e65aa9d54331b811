import { accAdd } from '@/core/money'
import { getDBColInt } from '@/core/values'
import { fields, money, remarks } from '@/services/rows'
import { givesMoneyBack, WriteOffType } from '@/services/terms'

/** How the type of a group buy is shown: what stands before the price, and the tag with its colours. */
interface GWTypeTag {
  priceTip: string
  text: string
  fcolor: string
  color: string
}

/** Numbers can be texts, and any field can be missing. */
type Row<Names extends string> = Partial<Record<Names, unknown>> | null | undefined

const yellow = '#f6c659'
const pale = { fcolor: '#666', color: '#f8df95' }
const offer = (text: string, color: string): GWTypeTag => ({ priceTip: '优惠价', text, fcolor: '#fff', color })

const fullGroup = offer('满团开奖', '#F03E3E')
const instant = offer('即时开奖', '#F6C65A')
const special = offer('特价引流团', '#90C42F')
const direct = offer('直购', '#AAAAAA')
const tags: Record<number, GWTypeTag> = {
  8: special,
  9: special,
  12: fullGroup,
  13: fullGroup,
  14: instant,
  15: instant,
  16: offer('优惠套餐', '#3B3B3B'),
  17: direct,
  18: offer('多等级抽奖', '#F68E32'),
  19: offer('一元购币(券)送抽奖', '#F68E32'),
}

/** The tag of the other types names what buyers get: in types 4 and 6 all take part, and new users have a price of their own. */
function gainTag(type: number, atShop: boolean, forNewUsers: boolean): GWTypeTag | undefined {
  const forAll = givesMoneyBack(type)
  if (!atShop) return forAll ? { priceTip: '优惠价', text: '全中', ...pale } : undefined
  if (!forAll) return offer('白拿', '#ff832f')
  return forNewUsers
    ? { ...offer('新人', 'linear-gradient(-90deg, #62C5B3, #6CCFBD)'), priceTip: '新人价' }
    : offer('白吃', 'linear-gradient(-90deg, #3BD362, #17DA9A)')
}
const sizeTag = (buyers: number): GWTypeTag => ({ priceTip: '', text: buyers > 0 ? `${buyers}人` : '', ...pale })
const noTag: GWTypeTag = { priceTip: '', text: '', fcolor: '#fff', color: '#F6C65A' }

/** The tag of a product. It is painted in `bgcolor`. */
export function groupTypeTip(product: Row<'type' | 'write_off_type' | 'receiveUser' | 'totalNum'>): GWTypeTag & { bgcolor: string } {
  const type = getDBColInt(product?.type)
  if (!product || !type) return { ...noTag, color: yellow, bgcolor: noTag.color }
  const tag = tags[type]
  if (tag) return { ...tag, color: tag === special ? '#628ede' : yellow, bgcolor: tag.color }
  const gain = gainTag(type, getDBColInt(product.write_off_type) === WriteOffType.atShop, getDBColInt(product.receiveUser) === 1)
  return { ...(gain ?? sizeTag(getDBColInt(product.totalNum))), bgcolor: yellow }
}

/** The tag of an order, drawn as an outline in `color`. */
export function groupOrderTypeTip(order: Row<'spellType' | 'wxtype' | 'receiveUser' | 'linkNo' | 'totalNum' | 'spellTotalNum'>): GWTypeTag {
  const type = getDBColInt(order?.spellType)
  if (!order || !type) return noTag
  const known = tags[type] ?? gainTag(type, getDBColInt(order.wxtype) === WriteOffType.atShop, getDBColInt(order.receiveUser) === 1)
  if (known) return known
  const isDirect = order.linkNo != null && getDBColInt(order.linkNo) === 0
  return isDirect ? direct : sizeTag(getDBColInt(order.totalNum) || getDBColInt(order.spellTotalNum))
}

// ---- The draw in a few words ----

const counts = ['totalNum', 'lotteryNum', 'successNum', 'write_off_type', 'receiveUser'] as const
type Terms = Record<(typeof counts)[number] | 'bigPrize' | 'consolation', number>
type Rule = (terms: Terms) => (string | false)[]

const bigPrizeRule =
  (start: (size: number) => string): Rule =>
  ({ totalNum, lotteryNum, bigPrize }) => [lotteryNum > 0 && bigPrize > 0 && `${start(totalNum)},${lotteryNum}人抽得￥${bigPrize}`]
const fullGroupRule = bigPrizeRule(size => `满${size}开奖`)
const instantRule = bigPrizeRule(() => '即时开奖')
const moneyBack: Rule = ({ totalNum, lotteryNum, write_off_type, receiveUser }) => [
  receiveUser === 1 && '新人特价',
  lotteryNum > 0 && `满${totalNum}抽${lotteryNum}${write_off_type === WriteOffType.atShop ? '中霸王餐' : '中大奖'},退购物费`,
]
const specialRule: Rule = ({ totalNum, successNum }) => [successNum > 0 && `满${totalNum}抽${successNum}中商品,未中退费发红包`]
const goodsOrMoney: Rule = ({ totalNum, successNum, consolation }) => [
  successNum > 0 && `满${totalNum}抽${successNum}中商品`,
  consolation > 0 && `未中${totalNum - successNum}人得￥${consolation}`,
]
const rules: Record<number, Rule> = {
  4: moneyBack,
  6: moneyBack,
  8: specialRule,
  9: specialRule,
  12: fullGroupRule,
  13: fullGroupRule,
  14: instantRule,
  15: instantRule,
  19: ({ lotteryNum }) => [lotteryNum > 0 && `一元购币(券),${lotteryNum}人抽得大奖`],
}

export function getGWRuleText(
  product: Row<(typeof counts)[number] | 'type' | 'big_red_money' | 'couponMoney' | 'secend_couponMoney'>,
): string {
  if (!product) return ''
  const rule = rules[getDBColInt(product.type)] ?? goodsOrMoney
  return remarks(
    ...rule({
      ...fields(product, counts, getDBColInt),
      bigPrize: money(product.big_red_money),
      consolation: accAdd(money(product.couponMoney), money(product.secend_couponMoney)),
    }),
  )
}

// ---- A package in a few words ----

/** What a buyer gets with each, and how long the shop keeps it for him: 0 days for what he need not fetch. */
export const packageText = (pieces: number, days: number) => `每份套餐含${pieces}份${days > 0 ? `，付款后${days}天内到店领取` : ''}`
