import { h } from 'vue'
import { comLoading } from '@/components/frame/loading'
import { usePop, whenNothingIsOpen } from '@/components/pops/pop'
import { Arrival } from '@/components/products/productLinks'
import { useAskedShare } from '@/components/sharing/askedShare'
import { agreed } from '@/core/question'
import { kept } from '@/core/storage'
import { type Checkout, isInnerSys, store } from '@/core/store'
import { getUrlParamValue } from '@/core/urls'
import * as AppCommon from '@/services/AppCommon'
import type { ShareJson } from '@/services/system/WXAPI'
import { isSpecialPrice } from '@/services/terms'
import type { GWProductInfo, ProductPage } from './page'

/** Special offers are ordered by anybody, and paid by those who have shared them. */
const checkOpenGWVFlowPop = ({ type, tiktok_index }: GWProductInfo) => isSpecialPrice(type) || tiktok_index === 1

/** Group buys that are open only to users who have shared them. */
const espGWARIdArray = [3]

/** The shares that some purchases ask for first. */
export function useShareFirst(page: ProductPage, share: () => ShareJson, openMomentsTip: () => unknown) {
  // ---- The shop's video, to a platform that the user chooses ----

  const { Pop: VideoPop, open: openVideo } = usePop(() => import('@/components/sharing/ShareModal.vue'))
  /** What the shop wants shared, and the product that it wants it for. */
  let wanted: { gid: number; uuid: string; isShared: boolean } | undefined

  async function checkMiniPushAutoShow({ gid, tiktok_index, companyId }: GWProductInfo) {
    if (wanted?.gid === gid) return
    wanted = undefined
    if (tiktok_index !== 1 || companyId <= 0) return
    const { data } = await page.visit.ask(AppCommon.getMiniPushConfig, { companyId })
    const { forwardUrl = '', displayAreas = '' } = data ?? {}
    if (!displayAreas.split(',').some(area => area.trim() === '1')) return
    const uuid = getUrlParamValue(forwardUrl, 'uuid')
    wanted = { gid, uuid, isShared: false }
    await page.visit.whileShown(whenNothingIsOpen())
    void openVideo(uuid)
  }

  async function mayBuy(): Promise<boolean> {
    if (!wanted || wanted.isShared) return true
    if (await agreed('该商品需要转发操作，您确定吗？')) void openVideo(wanted.uuid)
    return false
  }

  // ---- To Moments or to Douyin, once on each phone ----

  const { Pop: WayPop, askForShare } = useAskedShare(page.visit, openMomentsTip)

  function getOpenESPGWAURResult(): boolean {
    if (!store.sidebar.isOpenEspGWAuReturn) kept.authorisedShare.remove()
    return store.sidebar.isOpenEspGWAuReturn && espGWARIdArray.includes(page.proDataInfo!.type) && !kept.authorisedShare.read()
  }

  async function isAuthorised(): Promise<boolean> {
    if (!isInnerSys() || !getOpenESPGWAURResult()) return true
    const { companyId } = page.proDataInfo!
    const back = (time: number) => returnOf(page, time)
    const words = { share, momentsTitle: store.sidebar.sysAppName }
    const asked = { userId: page.curUserId, companyId, way: 3, ...words, page: 'spxiangq', back }
    const isShared = (await askForShare(asked)) === 'done'
    if (isShared) kept.authorisedShare.write('1')
    page.hasShared ||= isShared
    return isShared
  }

  // ---- Wherever the buyer likes, before he pays ----

  const { Pop: ChannelPop, ready: channels } = usePop(() => import('./ShareChannels.vue'))
  const isShareDue = () => isInnerSys() && store.sidebar.isOpenEspGWAuReturn && !page.hasShared && checkOpenGWVFlowPop(page.proDataInfo!)
  /** Where the question can't be loaded nobody is kept from paying. */
  async function shareOrder(checkout: Checkout): Promise<boolean> {
    // Whoever sees nothing happen would order it again.
    comLoading.showComponent()
    const pop = await channels().finally(comLoading.closeComponent)
    return pop?.share(checkout) ?? true
  }

  function onSelItem() {
    if (wanted) wanted.isShared = true
    page.hasShared = true
  }
  const Pops = () => [h(VideoPop, { onOnSelItem: onSelItem }), h(WayPop), h(ChannelPop, { page, friends: share })]
  return { checkMiniPushAutoShow, mayBuy, isAuthorised, isShareDue, shareOrder, Pops }
}

/** What brings the user back to this purchase. */
function returnOf({ proDataInfo, curUserId, sellMode, selTAWType }: ProductPage, time: number) {
  const { id, companyId, sid, type, totalNum } = proDataInfo!
  const product = { pid: id, num: totalNum, tp: type, cmid: companyId, sid }
  return { lp: Arrival.fromShare, uid: curUserId, ...product, sm: sellMode, t: time, taw: selTAWType === 1 ? 1 : undefined }
}
