import { isWechat } from '@/components/screenHelpers'
import { store } from '@/core/store'

/** Tells WeChat what its own menu passes on from the home page. */
export async function prepareShare() {
  const { curUserId, DataUrl, hand, sysAppName, Url } = store.sidebar
  if (hand !== 'h5' || !isWechat()) return
  const sharer = curUserId > 0 ? `&suid=${curUserId}` : ''
  const share = {
    title: sysAppName,
    desc: '一起来、拼优惠、拼红包、拼快乐！',
    linkurl: `${Url}#/?mutag=0${sharer}`,
    img: `${DataUrl}/images/qzv-logo.png`,
  }
  const { initWXShareConfig } = await import('@/services/WXAPI')
  // WeChat shares the bare address when it does not trust the page.
  await initWXShareConfig(location.href.split('#')[0], share).catch(console.info)
}
