import { ask, takeFrom } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { getSysImgUrl } from '@/core/pictures'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'

/** What is said beside a poster. */
export const posterWords = '拼优惠、拼赚钱、拼快乐、一起拼!'

/** Leads a friend to the zone for new users, in the name of who passes it on. */
export function invitationLink() {
  const { Url, curUserId } = store.sidebar
  return `${Url}#/kuaipinqu?lp=1&suid=${curUserId}${curUserId ? `&userId=${curUserId}` : ''}`
}
/** Leads to the home page, likewise. It is short enough for a code. */
export const homeLink = () => `${store.sidebar.Url}#/?suid=${store.sidebar.curUserId}`

/** The same poster with a code that leads to the home page in the name of the user. The server draws it; there can be none. */
export function signedPoster(img: string): Promise<Outcome<string>> {
  const poster = { page: homeLink(), userId: store.sidebar.curUserId, stype: '101', img: encodeURI(img) }
  return takeFrom(ask(AppCommon.getWXPicture, poster), drawn => getSysImgUrl(drawn?.imageAddress))
}
