import { h } from 'vue'
import { copyText, shareByBrowser } from '@/platform/webShare'
import { shareToWechat } from '@/platform/wechat'
import { openCustomerChat } from '@/components/phone/customerChat'
import { usePop } from '@/components/pops/pop'
import { isWechat } from '@/components/frame/screenHelpers'
import { offerToWechat } from '@/components/sharing/wechatMenu'
import { ask } from '@/core/ask'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'
import type { GWProductInfo, ProductPage } from './page'
import { useShareFirst } from './shareFirst'
import { chatCardOf, noticeTypeOf, noticeTypes, shareOf } from './shareJson'

/** How the product is passed on, and the shares that some purchases ask for first. */
export function useSharing(page: ProductPage) {
  const share = () => shareOf(page.proDataInfo!, page.curUserId)

  /** A period is on the screen. */
  function prepare(product: GWProductInfo) {
    void offerToWechat(share())
    void shareFirst.checkMiniPushAutoShow(product)
    void getNotices()
    if (page.curUserId > 0) void knowSharer()
  }

  // ---- The invitation ----

  const { Pop: NoticePop, open: openNotice } = usePop(() => import('@/components/pops/CenterCommonPop.vue'))
  let notices: AppCommon.SysPagePop[] | undefined
  /** Asked for early, so that nobody waits for them after his tap. */
  const getNotices = async () => (notices ??= (await ask(AppCommon.getSysPagePopList, page.curUserId, noticeTypes)).data)

  const { Pop: TipPop, open: openTip } = usePop(() => import('@/components/sharing/ShareWXH5Pop.vue'))

  async function sharePageUrl() {
    const wanted = noticeTypeOf(page.proDataInfo!, page.loginType)
    const text = (await getNotices())?.find(({ type }) => type === wanted)?.content.trim()
    if (text) await openNotice(null, '提示', text, 1, 180, 100, '取消分享', '继续分享')
    else await fxiang()
  }

  async function fxiang() {
    const { title, desc, linkurl: link, img: imgUrl } = share()
    const outcome = await shareToWechat('chat', { title, desc, link, imgUrl })
    if (outcome === 'absent') return shareInBrowser()
    if (typeof outcome === 'object') toast(`APP分享失败: ${outcome.failed}`)
  }

  /** WeChat's browser has a menu of its own for it, others have their sheet. Where there is none the link is copied. */
  async function shareInBrowser() {
    if (isWechat()) return openTip({ closeShareWXH5Pop }, true, true, '点击右上角(...)发送给朋友或朋友圈')
    const { title, desc, linkurl } = share()
    const outcome = await shareByBrowser({ title, text: desc, url: linkurl })
    if (outcome === 'absent' || outcome === 'failed') await scopy()
  }
  const closeShareWXH5Pop = (choice: number) => void (choice === 1 && scopy())
  async function scopy() {
    if (await copyText(share().linkurl)) toast('复制成功')
  }

  // ---- What the purchase asks ----

  const openMomentsTip = () => openTip(null, true, false, '点击右上角(...)分享到朋友圈')
  const shareFirst = useShareFirst(page, share, openMomentsTip)

  /**
   * Who shared the page with the user, as the server knows it. Asked once. Without an answer the link's word counts, and so it does while
   * the server does not know anybody yet.
   */
  let sharer: Promise<void> | undefined
  const knowSharer = () => (sharer ??= getShareUserId())
  async function getShareUserId() {
    const { data: shareUserId } = await ask(AppCommon.getShareUserId, { userId: page.curUserId })
    if (!shareUserId) return
    page.curShareUserId = shareUserId
    store.tooggleCurShareUserId(shareUserId)
  }

  const qqimoChatClick = () => openCustomerChat(chatCardOf(page.proDataInfo!, page.curUserId))

  /** The screen mounts them once. */
  const Pops = () => [h(NoticePop, { onToSurelPop: fxiang }), h(TipPop), h(shareFirst.Pops)]

  const { mayBuy, isAuthorised } = shareFirst
  return { prepare, sharePageUrl, qqimoChatClick, mayBuy, isAuthorised, knowSharer, Pops }
}
