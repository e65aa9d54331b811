import { h } from 'vue'
import { copyText, shareByBrowser } from '@/platform/webShare'
import { shareToWechat } from '@/platform/wechat'
import { isWechat } from '@/components/frame/screenHelpers'
import { usePop } from '@/components/pops/pop'
import { ask } from '@/core/ask'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'
import type { ShareJson } from '@/services/system/WXAPI'
import { offerToWechat } from './wechatMenu'

/** The platform's notices before something is shared, by their kinds. */
const noticeTypes = [12, 13, 14, 20, 23]

/** Friends are invited to buy what the page shows. `noticeType` names the notice that comes first; there may be none. */
export function useInvitation(share: () => ShareJson, noticeType: () => number) {
  const { Pop: NoticePop, open: openNotice } = usePop(() => import('@/components/pops/CenterCommonPop.vue'))
  const { Pop: TipPop, open: openTip } = usePop(() => import('./ShareWXH5Pop.vue'))

  let notices: AppCommon.SysPagePop[] | undefined
  /** The notices are loaded early, so that the user doesn't wait for them after his tap. */
  const getNotices = async () => (notices ??= (await ask(AppCommon.getSysPagePopList, store.sidebar.curUserId, noticeTypes)).data)

  async function sharePageUrl() {
    const wanted = noticeType()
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

  /** WeChat's browser shares by its own menu, others by a sheet. Where neither exists the link is copied. */
  async function shareInBrowser() {
    if (isWechat()) {
      // A page can have several things to share: the menu is told which one is meant.
      void offerToWechat(share())
      return openTip({ closeShareWXH5Pop }, true, true, '点击右上角(...)发送给朋友或朋友圈')
    }
    const { title, desc, linkurl } = share()
    const outcome = await shareByBrowser({ title, text: desc, url: linkurl })
    if (outcome === 'absent' || outcome === 'failed') await scopy()
  }
  const closeShareWXH5Pop = (choice: number) => void (choice === 1 && scopy())
  async function scopy() {
    if (await copyText(share().linkurl)) toast('复制成功')
  }

  const openMomentsTip = () => openTip(null, true, false, '点击右上角(...)分享到朋友圈')

  /** The pops that these functions open. The screen mounts them once. */
  const Pops = () => [h(NoticePop, { onToSurelPop: fxiang }), h(TipPop)]
  return { getNotices, sharePageUrl, fxiang, openMomentsTip, Pops }
}
