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
  const isFavourite = product.fid > 0
  const change = isFavourite ? ({ id: product.fid, del: 1 } as const) : { userId, pid: product.gid }
  const { data, failure } = await ask(AppCommon.collectGWProductInfo, [change])
  if (failure) return toastFailure(failure, `${isFavourite ? '取消收藏' : '添加收藏'}失败！`)
  changed('favourites')
  product.fid = isFavourite ? 0 : getDBColInt(getDBColStr(data.ids).split(',')[0])
})
