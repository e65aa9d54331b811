import { h, watch } from 'vue'
import { openWindow } from '@/platform/outside'
import { isPhoneApp } from '@/platform/phone'
import { shareToWechat } from '@/platform/wechat'
import { usePop, whenNothingIsOpen } from '@/components/pops/pop'
import { offerToWechat } from '@/components/sharing/wechatMenu'
import { agreed, notice } from '@/core/question'
import { kept } from '@/core/storage'
import { isInnerSys, store } from '@/core/store'
import { getUrlParamFromJson, getUrlParamValue } from '@/core/urls'
import * as AppCommon from '@/services/AppCommon'
import type { ShareJson } from '@/services/WXAPI'
import { settings } from '@/settings'
import { type GWProductInfo, later, type ProductPage } from './page'

/** Group buys that are open only to who has shared for them. */
const espGWARIdArray = [3]
const maxChecks = 60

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

  const { Pop: WayPop, open: openWays, isOpen: isAsked } = usePop(() => import('@/components/login/AuthorizReturnPop.vue'))

  function getOpenESPGWAURResult(): boolean {
    if (!store.sidebar.isOpenEspGWAuReturn) kept.authorisedShare.remove()
    return store.sidebar.isOpenEspGWAuReturn && espGWARIdArray.includes(page.proDataInfo!.type) && !kept.authorisedShare.read()
  }

  async function isAuthorised(): Promise<boolean> {
    if (!isInnerSys() || !getOpenESPGWAURResult()) return true
    checks++
    const [way, moments] = await chosenWay(page.proDataInfo!.companyId)
    const isShared = way === 1 ? await shareWechatMoments(moments ?? share()) : way === 2 && (await shareToDouyin())
    if (isShared) kept.authorisedShare.write('1')
    return isShared
  }

  type Way = [way: number, moments: ShareJson | null]
  const chosenWay = (companyId: number) =>
    new Promise<Way>(resolve => {
      const dowithFinishAuthorizReturn = (way: number, _tag: number, _companyId: number, moments: ShareJson | null) =>
        resolve([way, moments])
      void openWays({ dowithFinishAuthorizReturn }, page.curUserId, companyId, false, 3).then(() => {
        // It can be closed without an answer.
        watch(isAsked, isOpen => isOpen || resolve([0, null]), { immediate: true })
      })
    })

  async function shareWechatMoments(moments: ShareJson): Promise<boolean> {
    const { desc, linkurl: link, img: imgUrl } = moments
    const outcome = await shareToWechat('moments', { title: store.sidebar.sysAppName, desc, link, imgUrl })
    if (outcome === 'absent' && !isPhoneApp()) {
      // WeChat does not tell a page whether its menu was used.
      void offerToWechat(share(), moments)
      openMomentsTip()
    } else if (outcome !== 'done' && outcome !== 'cancelled') await notice('对不起，朋友圈转发失败！')
    return outcome === 'done'
  }

  /** Counts the shares that were begun: a new one ends the wait for the one before. */
  let checks = 0

  /** The user shares in a window of Douyin. The server hears of it there, and is asked until it has. */
  async function shareToDouyin(): Promise<boolean> {
    const check = checks
    const time = Math.floor(Date.now() / 1000)
    const shareWindow = openWindow(douyinAddress(page, time))
    for (let tries = 0; shareWindow && tries <= maxChecks && check === checks; tries++) {
      if (tries) await later(page, 1000)
      const { data } = await page.visit.ask(AppCommon.getDYSendReturnDataInfo, { userId: page.curUserId, t: time })
      if (!data?.resultMap?.length) continue
      shareWindow.close()
      return true
    }
    if (check === checks) await notice('对不起，抖音转发失败！')
    return false
  }

  const onSelItem = () => void (wanted && (wanted.isShared = true))
  const Pops = () => [h(VideoPop, { onOnSelItem: onSelItem }), h(WayPop)]
  return { checkMiniPushAutoShow, mayBuy, isAuthorised, Pops }
}

/** Where Douyin asks the user. The server takes its answer and leads back to this product. */
function douyinAddress({ proDataInfo, curUserId, sellMode, selTAWType }: ProductPage, time: number): string {
  const { id, companyId, sid, type, totalNum } = proDataInfo!
  const receiver = { cls: 'main_douyin', action: 'getCode', companyId, page: 'spxiangq', way: 0 }
  const product = { pid: id, num: totalNum, tp: type, cmid: companyId, sid }
  const purchase = { sm: sellMode, t: time, taw: selTAWType === 1 ? 1 : undefined }
  const back = { domain: Number(!isInnerSys()), lp: 4, uid: curUserId, ...product, ...purchase }
  const asked = {
    client_key: settings.dyAuthorizeId,
    response_type: 'code',
    scope: 'user_info,video.create,video.data,mobile',
    redirect_uri: `${settings.serverRoot}spell/${store.sidebar.otherJsp}${[receiver, back].map(getUrlParamFromJson).join('&&')}`,
  }
  return settings.dyAuthorizeUrl && `${settings.dyAuthorizeUrl}?${getUrlParamFromJson(asked)}`
}
