import { changed } from '@/components/lists/changes'
import { ask, toastFailure } from '@/core/ask'
import { goTo } from '@/core/navigation'
import { store } from '@/core/store'
import { once } from '@/core/timing'
import { getDBColInt, getDBColStr } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import type { ProductPage } from './page'

/** Makes the product a favourite of the user, or no longer. */
export const setCollectStat = once(async (page: ProductPage) => {
  const product = page.proDataInfo!
  const { curUserId: userId } = store.sidebar
  if (userId <= 0) return void goTo('/denglu', { suid: page.curShareUserId })
  const { fid, gid: pid } = product
  const isFavourite = fid > 0
  // The star answers the finger, not the server.
  product.fid = isFavourite ? 0 : 1
  const { data, failure } = await ask(AppCommon.collectGWProductInfo, [isFavourite ? { id: fid, del: 1 } : { userId, pid }])
  if (failure) {
    product.fid = fid
    return toastFailure(failure, `${isFavourite ? '取消收藏' : '添加收藏'}失败！`)
  }
  changed('favourites')
  product.fid = isFavourite ? 0 : getDBColInt(getDBColStr(data.ids).split(',')[0])
})
