import { changed } from '@/components/lists/changes'
import { ask, toastFailure } from '@/core/ask'
import { goTo } from '@/core/navigation'
import { store } from '@/core/store'
import { once } from '@/core/timing'
import { unsay } from '@/core/toast'
import { getDBColInt, getDBColStr } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import type { ProductPage } from './page'
import { isPeriodNamed, wanted } from './periods'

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
  if (!failure) product.fid = isFavourite ? 0 : getDBColInt(getDBColStr(data.ids).split(',')[0])
  else {
    // The answer can be lost although the server has done it, so the product is read again.
    const readAgain = () => ask(AppCommon.getGWProductList, isPeriodNamed(page), wanted(page), { size: 3, index: 1 })
    const rows = failure.refused ? [] : (await readAgain()).data
    product.fid = rows?.find(({ gid }) => gid === pid)?.fid ?? fid
    if (product.fid > 0 === isFavourite) return toastFailure(failure, `${isFavourite ? '取消收藏' : '添加收藏'}失败！`)
    unsay()
  }
  changed('favourites')
})
