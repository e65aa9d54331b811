import { ask, toastFailure } from '@/core/ask'
import { getSysImgUrl } from '@/core/pictures'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'

/** Draws the code by which customers become members of a shop, and answers its picture. The shop keeps it once its settings are saved. */
export async function createRegistrationCode(companyId: number): Promise<string | undefined> {
  const { curUserId: userId, Url } = store.sidebar
  const ermcontent = `${Url}#/?mutag=20&id=${companyId}`
  const { data, failure } = await ask(AppCommon.createORCodeImg, { userId, ermcontent, w: 300, h: 300 })
  if (failure) toastFailure(failure, '生成二维码失败！')
  return data && getSysImgUrl(data.imageAddress)
}
