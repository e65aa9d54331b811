import { h } from 'vue'
import { openCustomerChat } from '@/components/phone/customerChat'
import { Arrival } from '@/components/products/productLinks'
import { useInvitation } from '@/components/sharing/invitation'
import { chatCardOf, noticeTypeOf, shareOf } from '@/components/sharing/productShare'
import { offerToWechat } from '@/components/sharing/wechatMenu'
import { ask } from '@/core/ask'
import { store } from '@/core/store'
import { getNotedSharer, getShareUserId } from '@/core/user'
import type { GWProductInfo, ProductPage } from './page'
import { useShareFirst } from './shareFirst'

/** How the product is passed on, and the shares that some purchases ask for first. */
export function useSharing(page: ProductPage) {
  const share = () => shareOf(page.proDataInfo!, page.curUserId)
  const { getNotices, sharePageUrl, openMomentsTip, Pops: InvitationPops } = useInvitation(share, noticeType)
  function noticeType(): number {
    const type = noticeTypeOf(page.proDataInfo!, page.loginType === Arrival.toCase)
    return store.sidebar.isOpenPullNew || type === 23 ? type : 0
  }

  /** Called when a period is on the screen. */
  function prepare(product: GWProductInfo) {
    void offerToWechat(share())
    void shareFirst.checkMiniPushAutoShow(product)
    void getNotices()
    if (page.curUserId > 0) void knowSharer()
  }

  // ---- What the purchase asks ----

  const shareFirst = useShareFirst(page, share, openMomentsTip)

  /**
   * Who shared the page with the user, as the server knows it. Asked once. Without an answer the link's word counts, and so it does while
   * the server does not know anybody yet.
   */
  let sharer: Promise<void> | undefined
  const knowSharer = () => (sharer ??= askSharer())
  async function askSharer() {
    // The server is still being told whose link it was, and would name the one before.
    if (getNotedSharer() > 0) return
    const { data: shareUserId } = await ask(getShareUserId, { userId: page.curUserId })
    if (!shareUserId) return
    page.curShareUserId = shareUserId
    store.tooggleCurShareUserId(shareUserId)
  }

  const qqimoChatClick = () => openCustomerChat(chatCardOf(page.proDataInfo!, page.curUserId))

  /** The pops that these functions open. The screen mounts them once. */
  const Pops = () => [h(InvitationPops), h(shareFirst.Pops)]

  const { mayBuy, isAuthorised, isShareDue, shareOrder } = shareFirst
  return { prepare, sharePageUrl, qqimoChatClick, mayBuy, isAuthorised, isShareDue, shareOrder, knowSharer, Pops }
}
