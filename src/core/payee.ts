import { callBack, clsCall } from './answer'
import { ask } from './ask'
import { byItself } from './requestClient'
import { store } from './store'
import { getDBColInt } from './values'

/** Who is paid for the orders of a shop in a WeChat application. The server spells the field so. */
const findShoppingMallSource = clsCall('findShoppingMallSource', {
  cls: 'shoppingSource_shoppingSource',
  action: 'findShoppingMallSource',
  label: '获取收款主体',
  before: ['sm_companyId', 'wx_appId'],
  role: byItself,
  answer: ({ data }: { data: { soruceId?: unknown } | null }) => getDBColInt(data?.soruceId),
})
/** Whom payments go to. It stays 0 when the server does not say. */
export async function getPayMainObjID() {
  const { companyId, wxId } = store.sidebar
  const { data } = await ask(findShoppingMallSource, { sm_companyId: companyId, wx_appId: wxId })
  if (data !== undefined) store.togglePayMainObjId(data)
}
/** The same for a page that waits for it. */
export async function getPayMainObjID2(page: { dowithGetPayMainObjID2?(id: number): unknown } | null) {
  await getPayMainObjID()
  callBack(page, 'dowithGetPayMainObjID2', store.sidebar.payMainObjId)
}
