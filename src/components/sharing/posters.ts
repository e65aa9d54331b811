import { ask, takeFrom } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { getSysImgUrl } from '@/core/pictures'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'

export const posterWords = '拼优惠、拼赚钱、拼快乐、一起拼!'

/** Leads a friend to the zone for new users, and names the user who has invited him. */
export function invitationLink() {
  const { Url, curUserId } = store.sidebar
  return `${Url}#/kuaipinqu?lp=1&suid=${curUserId}${curUserId ? `&userId=${curUserId}` : ''}`
}
/** Leads to the home page, and names the user as well. It is short enough for a code. */
export const homeLink = () => `${store.sidebar.Url}#/?suid=${store.sidebar.curUserId}`

/** The poster with a code that leads to the home page and names the user. The server draws it, and may have none. */
export function signedPoster(img: string): Promise<Outcome<string>> {
  const poster = { page: homeLink(), userId: store.sidebar.curUserId, stype: '101', img: encodeURI(img) }
  return takeFrom(ask(AppCommon.getWXPicture, poster), drawn => getSysImgUrl(drawn?.imageAddress))
}
