import { watch } from 'vue'
import { openWindow } from '@/platform/outside'
import { isPhoneApp } from '@/platform/phone'
import { shareToWechat } from '@/platform/wechat'
import type { Visit } from '@/components/frame/visit'
import { usePop } from '@/components/pops/pop'
import { getUrlParamFromJson } from '@/core/urls'
import { notice } from '@/core/question'
import { isInnerSys, store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import type { ShareJson } from '@/services/system/WXAPI'
import { settings } from '@/settings'
import { offerToWechat } from './wechatMenu'

const maxChecks = 60

interface AskedShare {
  userId: number
  /** The shop whose texts are shared, and (`way`) for which occasion. */
  companyId: number
  way: number
  /** The user may answer that he has no time. */
  isOptional?: boolean
  /** What WeChat's menu shares with friends. It is used for Moments as well, when the shop has no text for them. */
  share: () => ShareJson
  /** The title in Moments, in place of that of `share`. */
  momentsTitle?: string
  /** Called later, in WeChat's own browser, when the user has shared by its menu. */
  onMenuShare?: () => void
  /** The page to which Douyin leads back, with its query. `time` names the share, in seconds. */
  page: string
  back: (time: number) => Readonly<Record<string, unknown>>
}

/** Asks the user to share before he goes on: to Moments or to Douyin. */
export function useAskedShare(visit: Visit, openMomentsTip: () => unknown) {
  const { Pop, open: openWays, isOpen } = usePop(() => import('@/components/login/AuthorizReturnPop.vue'))

  /** Counts the shares: a new one ends the waiting for the one before. */
  let begun = 0
  async function askForShare(asked: AskedShare): Promise<'done' | 'busy' | 'not yet'> {
    begun++
    const [way, moments] = await chosenWay(asked)
    if (way === 0) return 'busy'
    const isShared = way === 1 ? await shareWechatMoments(asked, moments, openMomentsTip) : way === 2 && (await shareToDouyin(asked))
    return isShared ? 'done' : 'not yet'
  }

  type Way = [way: number | undefined, moments: ShareJson | null]
  const chosenWay = ({ userId, companyId, isOptional = false, way }: AskedShare) =>
    new Promise<Way>(resolve => {
      const dowithFinishAuthorizReturn = (way: number, _tag: number, _companyId: number, moments: ShareJson | null) =>
        resolve([way, moments])
      void openWays({ dowithFinishAuthorizReturn }, userId, companyId, isOptional, way).then(() => {
        // The user can close the pop without an answer.
        watch(isOpen, isOpen => isOpen || resolve([undefined, null]), { immediate: true })
      })
    })

  /** The user shares in a window of Douyin. Only the server is told of it, so it is asked until it knows. */
  async function shareToDouyin(asked: AskedShare): Promise<boolean> {
    const share = begun
    const time = Math.floor(Date.now() / 1000)
    const shareWindow = openWindow(douyinAddress(asked, time))
    for (let tries = 0; shareWindow && tries <= maxChecks && share === begun; tries++) {
      if (tries) await visit.pause(1000)
      const { data } = await visit.ask(AppCommon.getDYSendReturnDataInfo, { userId: asked.userId, t: time })
      if (!data?.resultMap?.length) continue
      shareWindow.close()
      return true
    }
    if (share === begun) await notice('对不起，抖音转发失败！')
    return false
  }

  return { askForShare, Pop }
}

type MomentsShare = Pick<AskedShare, 'share' | 'momentsTitle' | 'onMenuShare'>
/**
 * Answers whether it is done. Outside the phone app the user shares by WeChat's menu. `openMomentsTip` shows him how, and can answer with true that he
 * has.
 */
export async function shareWechatMoments(
  { share, momentsTitle, onMenuShare }: MomentsShare,
  other: ShareJson | null,
  openMomentsTip: () => unknown,
): Promise<boolean> {
  const moments = other ?? share()
  const { title, desc, linkurl: link, img: imgUrl } = moments
  const outcome = await shareToWechat('moments', { title: momentsTitle || title || store.sidebar.sysAppName, desc, link, imgUrl })
  if (outcome === 'absent' && !isPhoneApp()) {
    void offerToWechat(share(), moments, onMenuShare)
    return (await openMomentsTip()) === true
  }
  if (outcome !== 'done' && outcome !== 'cancelled') await notice('对不起，朋友圈转发失败！')
  return outcome === 'done'
}

/** The address at which Douyin asks the user. The server takes the answer, and leads back to the page. */
function douyinAddress({ companyId, page, back }: AskedShare, time: number): string {
  const receiver = { cls: 'main_douyin', action: 'getCode', companyId, page, way: 0 }
  const returned = { domain: Number(!isInnerSys()), ...back(time) }
  const asked = {
    client_key: settings.dyAuthorizeId,
    response_type: 'code',
    scope: 'user_info,video.create,video.data,mobile',
    redirect_uri: `${settings.serverRoot}spell/${store.sidebar.otherJsp}${[receiver, returned].map(getUrlParamFromJson).join('&&')}`,
  }
  return settings.dyAuthorizeUrl && `${settings.dyAuthorizeUrl}?${getUrlParamFromJson(asked)}`
}
