/*
 * Puts a share or an advertisement before the withdrawal. `goThrough` calls `enter` at once while
 * the time of an earlier pass, kept in storage, still counts. Otherwise the user is asked to share
 * or is shown an advertisement, and both ways lead to `passGate`, which notes the time and enters.
 */
import { h } from 'vue'
import type { Visit } from '@/components/frame/visit'
import { usePop } from '@/components/pops/pop'
import { useAskedShare } from '@/components/sharing/askedShare'
import { homeLink } from '@/components/sharing/posters'
import { getDateTimeStr } from '@/core/dates'
import { goTo } from '@/core/navigation'
import { kept } from '@/core/storage'
import { isInnerSys, store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import { isGateOpen } from './terms'

/**
 * A function, so that the name and the addresses are read from the store when the user shares, not
 * when the module loads.
 */
const share = () => {
  const { sysAppName, DataUrl } = store.sidebar
  return { title: sysAppName, desc: '分享快乐！！！', img: `${DataUrl}/images/isbuiding.png`, linkurl: homeLink() }
}

/**
 * Before he withdraws money the user watches an advertisement, or shares. For some minutes after that he may pass freely. `enter` leads
 * on to the withdrawal.
 */
export function useWithdrawalGate(visit: Visit, enter: () => unknown) {
  const { Pop: AdvertisementPop, open: showAdvertisement } = usePop(() => import('@/components/wallet/AdvertisementPop.vue'))
  const { Pop: TipPop, open: openTip } = usePop(() => import('@/components/sharing/ShareWXH5Pop.vue'))
  const { Pop: SharePop, askForShare } = useAskedShare(visit, () => openTip(null, true, false, '点击右上角(...)发送朋友圈'))

  // The time is written before `enter` runs, so a user who comes back within twenty minutes isn't
  // stopped again.
  function passGate() {
    kept.withdrawalGate.write(getDateTimeStr(new Date(), '-', true))
    return enter()
  }
  async function goThrough() {
    if (isGateOpen(kept.withdrawalGate.read())) return enter()
    const isShareWanted = isInnerSys() && store.sidebar.isOpenEspGWAuReturn
    // Whoever isn't to share counts as `busy`, which leads him to the advertisement like a user
    // whose share couldn't be asked for.
    const answer = isShareWanted ? await askForShare(wantedShare()) : 'busy'
    if (answer === 'done') return passGate()
    // After any other answer nothing happens: the user stays on the screen and can start again.
    if (answer === 'busy') return watchAdvertisement()
  }
  async function watchAdvertisement() {
    const { data: advertisement } = await visit.ask(AppCommon.getAdvertisement, { type: 1 })
    // Where the request brings no advertisement the user passes without one, instead of being held
    // up.
    return advertisement ? showAdvertisement(advertisement) : passGate()
  }

  // A share can be reported in two ways: by the answer `done` in `goThrough`, or by `onMenuShare`,
  // which passes the gate directly.
  function wantedShare() {
    const { curUserId: userId, companyId } = store.sidebar
    const back = (t: number) => ({ lp: 1, uid: userId, t })
    return { userId, companyId, way: 0, isOptional: true, share, onMenuShare: passGate, page: 'remaining', back }
  }

  const openProduct = (gid: number) => goTo('/spxiangq', { gid })
  // Minutes and seconds with two digits each: 75 becomes 01:15.
  const clock = (seconds: number) => [Math.floor(seconds / 60), seconds % 60].map(part => String(part).padStart(2, '0')).join(':')
  /** The pops that these functions open. The screen mounts them once. */
  const Pops = () => [
    h(
      AdvertisementPop,
      { onOver: passGate, onOpen: openProduct },
      { default: ({ left }: { left: number }) => `广告|${clock(left)}秒后可继续提现` },
    ),
    h(SharePop),
    h(TipPop),
  ]
  return { goThrough, passGate, Pops }
}
