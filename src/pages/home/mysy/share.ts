import { offerToWechat } from '@/components/sharing/wechatMenu'
import { store } from '@/core/store'

/** What WeChat's own menu passes on from the home page. */
export async function prepareShare() {
  const { curUserId, DataUrl, sysAppName, Url } = store.sidebar
  const sharer = curUserId > 0 ? `&suid=${curUserId}` : ''
  await offerToWechat({
    title: sysAppName,
    desc: '一起来、拼优惠、拼红包、拼快乐！',
    linkurl: `${Url}#/?mutag=0${sharer}`,
    img: `${DataUrl}/images/qzv-logo.png`,
  })
}
