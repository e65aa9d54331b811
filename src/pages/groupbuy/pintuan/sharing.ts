import { h, ref } from 'vue'
import { comLoading } from '@/components/frame/loading'
import { usePop } from '@/components/pops/pop'
import { useInvitation } from '@/components/sharing/invitation'
import { offerToWechat } from '@/components/sharing/wechatMenu'
import { ask } from '@/core/ask'
import { getSysImgUrl } from '@/core/pictures'
import { notice } from '@/core/question'
import { store } from '@/core/store'
import { getUrlParamValue } from '@/core/urls'
import * as AppCommon from '@/services/AppCommon'
import type { ShareJson } from '@/services/system/WXAPI'
import { WriteOffType } from '@/services/terms'
import type { GWPayOrderData } from './order'

const shareDescribe = '购物有惊喜，消费能赚钱，大奖会是你吗？'
const links = { shop: 16, product: 10 }

/** The link names the user: whoever opens it counts as his friend. */
function link(tag: number, target: string): string {
  const { Url, curUserId } = store.sidebar
  return `${Url}#/?mutag=${tag}&${target}${curUserId > 0 ? `&suid=${curUserId}` : ''}`
}
function shopOf({ companyId }: GWPayOrderData): ShareJson {
  const { sysAppName: title, DataUrl } = store.sidebar
  return { title, desc: shareDescribe, linkurl: link(links.shop, `id=${companyId}`), img: `${DataUrl}/images/qzv-logo.png` }
}

/** An order of several products leads friends to its shop, an order of one product to that product. */
export function shareOf(order: GWPayOrderData): ShareJson {
  const [{ detail, receiveUser, gid }, ...others] = order.orderList
  if (others.length || !detail.length) return shopOf(order)
  const { sysAppName: title } = store.sidebar
  const [{ price, productPhotos: img }] = detail
  const desc = `${receiveUser === 1 ? '新人价' : '优惠价'}：￥${price}`
  return { title, desc, linkurl: link(links.product, `gid=${gid}`), img }
}

/** The notice that comes before friends are invited to buy the same. */
function noticeOf({ orderList: [{ wxtype, spellType }] }: GWPayOrderData): number {
  if (wxtype === WriteOffType.atShop) return 23
  if (!store.sidebar.isOpenPullNew) return 0
  return { 5: 14, 6: 13, 7: 13 }[spellType] ?? 12
}

/** How a payment is passed on: what it has won as a picture, the shop, or the product with an invitation to buy it. */
export function useOrderSharing(order: () => GWPayOrderData) {
  const invitation = useInvitation(
    () => shareOf(order()),
    () => noticeOf(order()),
  )
  const shop = useInvitation(
    () => shopOf(order()),
    () => 0,
  )
  const { Pop: PicturePop, open: openPicture } = usePop(() => import('@/components/sharing/SharePicturePop.vue'))
  const { Pop: VideoPop, open: openVideo } = usePop(() => import('@/components/sharing/ShareModal.vue'))

  /** Where the shop wants its video published: on the page of the order, and with what a draw has won. */
  const video = ref({ uuid: '', withOrder: false, withPrize: false })
  async function checkMiniPushConfig() {
    const { data } = await ask(AppCommon.getMiniPushConfig, { companyId: order().companyId })
    const areas = (data?.displayAreas ?? '').split(',').map(area => area.trim())
    const uuid = getUrlParamValue(data?.forwardUrl ?? '', 'uuid') ?? ''
    video.value = { uuid, withOrder: areas.includes('3'), withPrize: areas.includes('2') }
  }

  /** The server draws it once for each visit. */
  let poster = ''
  async function getPoster(): Promise<string> {
    const { companyId, orderAllCouponMoney: money } = order()
    if (poster) return poster
    comLoading.showComponent('生成中')
    const { data, failure } = await ask(AppCommon.generateFriendPoster, { companyId, money })
    comLoading.closeComponent()
    // What follows would cover a toast.
    if (!data && failure?.code !== 401) await notice(failure?.message || '生成失败, 请重试!')
    return (poster = getSysImgUrl(data ?? ''))
  }
  /** Told when the user passes on the picture that is open. */
  let whenChosen = () => {}
  function sharePicture(picture: string, tell = () => {}) {
    whenChosen = tell
    return openPicture(picture, shareDescribe)
  }

  /** Without a poster the user passes on the shop where he has won. */
  async function sharePrize() {
    const picture = await getPoster()
    await (picture ? sharePicture(picture) : shop.fxiang())
  }

  /** Once the order is there: what WeChat offers to others, and the notices that come before an invitation. */
  function prepare() {
    void offerToWechat(shareOf(order()))
    void invitation.getNotices()
    void checkMiniPushConfig()
  }

  return {
    video,
    prepare,
    handShowShare: () => (order().orderAllCouponMoney > 0 ? sharePrize() : shop.fxiang()),
    sharePrize,
    sharePicture,
    handMiniPushShare: () => openVideo(video.value.uuid),
    invite: invitation.sharePageUrl,
    /** The pops that these functions open. The screen mounts them once. */
    Pops: () => [h(invitation.Pops), h(shop.Pops), h(PicturePop, { onChosen: () => whenChosen() }), h(VideoPop)],
  }
}
