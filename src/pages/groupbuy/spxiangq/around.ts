import { findCommander } from '@/components/commanders/commander'
import { getLocationDistance } from '@/components/frame/screenHelpers'
import { ask, toastFailure } from '@/core/ask'
import { getClientLoction, isValidLocationInfo, setCurLocationInfo } from '@/core/location'
import { kept } from '@/core/storage'
import { isInnerSys, store } from '@/core/store'
import { toast } from '@/core/toast'
import { getDBColInt } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import { GWPeriodStatus, GWType, isInstant, RuleType, WriteOffType } from '@/services/terms'
import type { BranchShopInfo } from './branchShop'
import type { GWProductInfo, ProductPage } from './page'

/** What stands around the product. Each piece fails for itself and leaves the others alone. */
export function loadAround(page: ProductPage, product: GWProductInfo) {
  void getGWOrderDetail(page, product)
  if (product.mbId > 0) void getCommander(page, product)
  if (isInnerSys()) void getGWCommentList(page, product)
  void getRuleList()
  getRemainPayDays()
  void checkGWProductSPUserLimit(page, product)
}

/**
 * How far the shop is. Only for a user who was asked for his place before: a first look at a shared product is no moment for that
 * question.
 */
export async function getLocation(page: ProductPage, { latitude, longitude }: BranchShopInfo) {
  if (!kept.locationDialog.read()) return
  page.distance = '正在计算...'
  if (!isValidLocationInfo(store.sidebar.curLocationInfo)) {
    const place = await page.visit.whileShown(getClientLoction(null, false))
    setCurLocationInfo(place)
  }
  const { lat, lng } = store.sidebar.curLocationInfo
  page.distance = getLocationDistance(lat, lng, latitude, longitude)
}

// ---- Who is in, and what buyers say ----

/** Buyers are shown only while the draw waits for more of them: elsewhere their faces invite nobody. */
const showsMembers = ({ mainPType, type, sid, cnt, endDateStr, pstatus }: GWProductInfo) =>
  mainPType === 0 && !isInstant(type) && sid > 0 && cnt > 0 && endDateStr !== '' && pstatus === GWPeriodStatus.open

async function getGWOrderDetail(page: ProductPage, product: GWProductInfo) {
  if (!showsMembers(product)) return
  const { id, sid } = product
  const { data, failure } = await page.visit.ask(AppCommon.getGWOrderList, { mbfg: '0,1', pid: id, sid })
  if (failure?.refused) toastFailure(failure, '获取抽奖订单失败！')
  page.orderItemList = (data ?? []).map(({ oid, userId, headerImg }) => ({ id: oid, userId, headerImg }))
}

/** The best review: with pictures, then by its stars, then the newest. */
async function getGWCommentList(page: ProductPage, { id }: GWProductInfo) {
  const wanted = { parentId: 0, orderby: 'havePic desc,productEvaluate desc,id desc', mallProductId: id }
  const { data, failure } = await page.visit.ask(AppCommon.getGWCommentList, wanted, { size: 1, index: 1 })
  if (failure) return toastFailure(failure, '获取评论失败！')
  page.gwCommentList = data.dataList
  page.gwCommentCnt = getDBColInt(data.countmap?.c)
}

/** The commander whose case it is. */
async function getCommander(page: ProductPage, { mbId }: GWProductInfo) {
  const commander = await findCommander(page.visit, mbId)
  if (commander) page.gwCommanderInfo = commander
}

// ---- The terms ----

/** The type of the rule that explains the draw, or the coins that come without one. */
const ruleKindOf = ({ mainPType, type, write_off_type }: GWProductInfo) =>
  mainPType === 0
    ? write_off_type === WriteOffType.atShop
      ? RuleType.drawsAtShop
      : RuleType.draws
    : type === GWType.bonus
      ? RuleType.coins
      : undefined

/** The answer is kept for a while, so rules that were asked for ahead are shown at once. */
const getRuleList = () =>
  ask(
    AppCommon.getCommonRuleList,
    [RuleType.draws, RuleType.coins, RuleType.drawsAtShop].map(type => ({ type })),
  )

/** The rule that goes with the product, as markup. */
export async function ruleOf(product: GWProductInfo): Promise<string | undefined> {
  const kind = ruleKindOf(product)
  if (!kind) return
  const { data: text, failure } = await ask(AppCommon.getRuleText, kind)
  if (!text) toast(failure?.message || '获取规则失败！')
  return text
}

/** In how many days the rest of a deposit order has to be paid. The service gives the answer to the store. */
function getRemainPayDays() {
  if (store.sidebar.remainPayDays <= 0) void ask(AppCommon.getGWConditionInfo, { type: 5 })
}

/** Each user can buy a shop's special offer once. */
async function checkGWProductSPUserLimit(page: ProductPage, { type, write_off_type, sid }: GWProductInfo) {
  if (page.curUserId <= 0 || type !== GWType.specialAtShop || write_off_type !== WriteOffType.atShop) return
  const { failure } = await page.visit.ask(AppCommon.checkGWProductSPUserLimit, { sid })
  page.isSellOut = failure?.refused ?? false
}
