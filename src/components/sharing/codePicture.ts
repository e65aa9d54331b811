import { ask, toastFailure } from '@/core/ask'
import { getSysImgUrl } from '@/core/pictures'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'

/** Has the server draw the code of a link into the app, and answers its picture. */
export async function drawCode(parameters: string, failed: string): Promise<string | undefined> {
  const { curUserId: userId, Url } = store.sidebar
  const { data, failure } = await ask(AppCommon.createORCodeImg, { userId, ermcontent: `${Url}#/?${parameters}`, w: 300, h: 300 })
  if (failure) toastFailure(failure, failed)
  return data?.imageAddress ? getSysImgUrl(data.imageAddress) : undefined
}
