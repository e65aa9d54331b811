import { router } from '@/core/router'

/** What a guest wanted to do when he was led to the login, told by the page that he wanted or came from. */
const purposes: [pages: RegExp, purpose: string][] = [
  [/^\/(myList|toddxq|pintuan|extPayOrder|payforlist)\b/, '查看您的订单'],
  [/^\/commentadd\b/, '评价您的订单'],
  [/^\/mycoupon\b/, '查看您的优惠券'],
  [/^\/collecTion\b/, '查看您的收藏'],
  [/^\/(recaddrmanage|recaddedit|myAddr\w+)\b/, '管理您的收货地址'],
  [/^\/(myspelling|choujiang|choudajiang|zhongjiang\w+|pinkewang)\b/, '查看您的抽奖'],
  [/^\/(wallet-v2|remaining|billdatalist|exchange\w*|rech\w+|withdrawallist|groupred\w+)\b/, '查看您的钱包'],
  [/^\/(mbr|score)\w+/, '查看您的会员卡'],
  [/^\/(regcommander|headCommission\w*|returnCommission\w*)\b/, '查看您的收益'],
  [/^\/(shopSortList|chihuopaihang)\b/, '查看您的排名'],
  [/^\/shopPublicize\w*/, '参加门店营销'],
  [/^\/storeJoin\w*/, '申请入驻'],
  [/^\/wxBind\b/, '绑定微信'],
  [/^\/spxiangq\b/, '收藏和购买商品'],
  [/^\/lifeList\b/, '收藏店铺和点单'],
  [/^\/dpshopmall\b/, '进入会员商城'],
  [/^\/(kuaipinqu|regchighlevel\w*)\b/, '成为团长、管理您的团'],
  [/^\/tousujianyi/, '提交投诉和建议'],
]

/** Nothing when the guest has opened the login by himself. */
export function purposeOf(wanted: string): string | undefined {
  const ofShop = wanted && router.resolve(wanted).meta.roles?.includes('merchant') ? '管理您的店铺' : undefined
  return purposes.find(([pages]) => pages.test(wanted))?.[1] ?? ofShop
}
