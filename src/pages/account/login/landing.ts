import type { LocationQuery } from 'vue-router'
import { ask } from '@/core/ask'
import { notice } from '@/core/question'
import { getMD5Sign } from '@/core/signing'
import { getCommonCacheValue } from '@/core/storage'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { getDBColInt, getDBColStr } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import { settings } from '@/settings'

/** The signature covers a timestamp that isn't in the link: the server leaves it in the storage of the site. */
function isSigned({ userId, mobile, bid, sign }: LocationQuery): boolean {
  const timestamp = getCommonCacheValue('wxtiem')
  return (
    getMD5Sign(`userId=${getDBColInt(userId)}&mobile=${mobile ?? ''}&bid=${bid ?? ''}&timestamp=${timestamp}`, settings.signKey) === sign
  )
}

/** The user whom a link of the server logs in. With 0 the visitor has been told why there is none. */
export async function landedUser(query: LocationQuery): Promise<number> {
  const bId = getDBColInt(query.bid)
  if (bId > 0) {
    const { data, failure } = await ask(AppCommon.getUserIdByBindId, { bId, companyId: -7 })
    if (data) return data
    toast(failure?.message || '微信登录失败！')
    return 0
  }
  const message = store.sidebar.hand === 'h5' && getDBColStr(query.msg)
  if (!message && isSigned(query)) return getDBColInt(query.userId)
  await notice(message || '签名不对！')
  return 0
}
