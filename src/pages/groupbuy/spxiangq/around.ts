import { toast, toastFailure } from '@/components/pops/ask'
import { getLocationDistance } from '@/components/frame/screenHelpers'
import { answerOf } from '@/core/answer'
import { getSysImgUrl } from '@/core/pictures'
import { store } from '@/core/store'
import { getDBColInt, getDBColStr } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import { fields, firstPicture, headPicture, money, type RawRow } from '@/services/rows'
import { type GWProductInfo, type ProductPage, whileShown } from './page'

/** What stands around the product. Each piece fails for itself and leaves the others alone. */

// ---- The shop, and how far it is ----

const shopNumbers = [
  'id',
  'ccnt', // Sold so far.
  'shopType', // 4: what it sells is used at the shop.
  'business',
  'ysMerchantApplyStatus',
  'peopleSwitch', // 1: it counts who eats.
  'payLaterSwitch',
  'takeOutSwitch',
  'takeAwaySwitch',
  'coverCostUse',
] as const

export type BranchShopInfo = ReturnType<typeof shopOf>
export function shopOf(row: RawRow) {
  const logo = getDBColStr(row.companyLogo)
  return {
    ...fields(row, shopNumbers, getDBColInt),
    ...fields(row, ['packingCharges', 'minPrice'], money),
    ...fields(row, ['businessTime', 'latitude', 'longitude'], getDBColStr),
    companyName: getDBColStr(row.companyShopName) || getDBColStr(row.companyName),
    photo: logo ? getSysImgUrl(logo) : firstPicture(row.companyPhotos),
  }
}

export async function getGWShopDataList(page: ProductPage, { companyId }: GWProductInfo) {
  page.hasShopFailed = false
  // Nothing is ordered by the terms of another shop.
  if (page.brchShopDataInfo?.id !== companyId) page.brchShopDataInfo = null
  const asked = answerOf(AppCommon.getCompanyList, `&business=0,1,2,3&Id=${companyId}`, 0, 2, 1)
  const [rows, status, message] = await whileShown(page, asked)
  page.hasShopFailed = !rows?.length
  if (status === -1) toastFailure(status, message, '获取店铺失败！')
  if (!rows?.length) return

  const shop = shopOf(rows[0])
  page.brchShopDataInfo = shop
  page.isSetPersonCnt = shop.peopleSwitch
  if (shop.shopType === 4) page.proDataInfo!.write_off_type ||= 1
  if (!AppCommon.checkYSValidShop(shop.ysMerchantApplyStatus)) toast('店铺待开业，准备中......')
  await getLocation(page, shop)
}

async function getLocation(page: ProductPage, { latitude, longitude }: BranchShopInfo) {
  page.distance = '正在计算...'
  if (!AppCommon.isValidLocationInfo(store.sidebar.curLocationInfo)) {
    const place = await whileShown(page, AppCommon.getClientLoction(null, false))
    AppCommon.setCurLocationInfo(place)
  }
  const { lat, lng } = store.sidebar.curLocationInfo
  page.distance = getLocationDistance(lat, lng, latitude, longitude)
}

// ---- Who is in, and what buyers say ----

export interface GWMemberHead {
  id: number
  userId: number
  headerImg: string
}
const memberOf = (row: RawRow): GWMemberHead => ({
  ...fields(row, ['id', 'userId'], getDBColInt),
  headerImg: headPicture(row.headerImg),
})

/** Where the draw waits for buyers. Who is in an instant one, or in one that is over, is no invitation. */
const showsMembers = ({ mainPType, type, sid, cnt, endDateStr, pstatus }: GWProductInfo) =>
  mainPType === 0 && type !== 14 && type !== 15 && sid > 0 && cnt > 0 && endDateStr !== '' && pstatus === 0

export async function getGWOrderDetail(page: ProductPage, product: GWProductInfo) {
  if (!showsMembers(product)) return
  const { id, sid } = product
  const asked = answerOf(AppCommon.getGWOrderList, `&mbfg=0,1&pid=${id}&sid=${sid}`, 0, 0, 0)
  const [body, status, message] = await whileShown(page, asked)
  if (status === -1) toastFailure(status, message, '获取抽奖订单失败！')
  page.orderItemList = ((body?.data ?? []) as RawRow[]).map(memberOf)
}

/** The best review: with pictures, then by its stars, then the newest. */
export async function getGWCommentList(page: ProductPage, { id }: GWProductInfo) {
  const wanted = { parentId: 0, orderby: 'havePic desc,productEvaluate desc,id desc', mallProductId: id }
  const [body, status, message] = await whileShown(page, answerOf(AppCommon.getGWCommentList, wanted, -1, 1, 1))
  if (status !== 1) return toastFailure(status, message, '获取评论失败！')
  page.gwCommentList = body.dataList
  page.gwCommentCnt = getDBColInt(body.countmap?.c)
}

// ---- The commander whose case it is ----

const rankPictures = [1, 2, 3, 4].map(rank => `/lmv_upload/images/gwcommander0${rank}.png`)

export type GWCommanderCard = ReturnType<typeof cardOf>
const cardOf = ({ userId, contact, headerImg, hrank, opens }: AppCommon.GWUserRankRow) => {
  const picture = rankPictures[hrank - 1]
  return { userId, contact, headerImg, hrank, opens, rankImgUrl: picture ? getSysImgUrl(picture) : '' }
}

export async function getUserGWCommanderRank(page: ProductPage, { mbId }: GWProductInfo) {
  const [ranks, status, message] = await whileShown(page, answerOf(AppCommon.getUserGWCommanderRank, `&userId=${mbId}`, 0))
  if (status !== 1) return toastFailure(status, message, '获取用户团长级别失败！')
  if (!ranks.length) return toast('暂无用户团长级别信息！')
  const held = ranks.find(({ isnext }) => isnext === 1)
  if (held) page.gwCommanderInfo = cardOf(held)
}

// ---- The terms ----

/** How the draw works: of what is used at the shop, and of what is sent. What has no draw can give coins. */
const ruleKindOf = ({ mainPType, type, write_off_type }: GWProductInfo) =>
  mainPType === 0 ? (write_off_type === 1 ? 21 : 4) : type === 5 ? 14 : undefined

/** The texts are kept for a while: who asks for them before they are wanted shows them at once. */
export const getRuleList = () =>
  answerOf(
    AppCommon.getCommonRuleList2,
    [4, 14, 21].map(type => ({ type })),
  )

/** The rule that goes with the product, as markup. */
export async function ruleOf(product: GWProductInfo): Promise<string | undefined> {
  const kind = ruleKindOf(product)
  if (!kind) return
  const [rules, status, message] = await getRuleList()
  const text = rules?.findLast(({ type }) => type === kind)?.content
  if (!text) toastFailure(status, message, '获取规则失败！')
  return text
}

/** In how many days the rest of a deposit order has to be paid. The service gives the answer to the store. */
export function getRemainPayDays() {
  if (store.sidebar.remainPayDays <= 0) AppCommon.getGWConditionInfo(null, '&type=5', -1)
}

/** A special offer of a shop is for everybody once. */
export async function checkGWProductSPUserLimit(page: ProductPage, { type, write_off_type, sid }: GWProductInfo) {
  if (page.curUserId <= 0 || type !== 8 || write_off_type !== 1) return
  const [, status] = await whileShown(page, answerOf(AppCommon.checkGWProductSPUserLimit, `&sid=${sid}`, 0))
  page.isSellOut = status === -1
}
