import type { Drafts } from '@/components/forms/draft'
import { ask, toastFailure } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import { getDBColInt, getDBColStr } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { CompanyType } from '@/services/shops/shop'
import { isAsStored, storedText } from '../stored'
import { entryOf, industriesOf, newEntry, typeidsOf } from './entry'

/** What the form needs beside what is typed into it. */
export interface Surroundings {
  industries: CompanyType[]
  /** The user's shops that can be the head of a chain. */
  headStores: { value: number; text: string }[]
  /** Why the application was refused, if it was. */
  refusal?: string
  /** The digest of the password that the applicant has chosen before. */
  password: string
}

/** What was `left` of an application, or the application as the server has it. One that has changed there since is begun anew. */
export async function loadEntry(
  id: number,
  left?: Drafts['entry'],
): Promise<Outcome<{ surroundings: Surroundings; draft: Drafts['entry'] }>> {
  const heads = { chainSwitch: 1, chainType: 0, state: 1, business: 0, userId: store.sidebar.curUserId }
  const [types, shops, known] = await Promise.all([
    ask(AppCommon.getCompanyTypeList),
    ask(AppCommon.getCompanyList, heads, { size: 10000, index: 1 }),
    id ? ask(MerchantApi.getCompanyAllInfoList, { id }) : undefined,
  ])
  const failed = (failure: NonNullable<typeof types.failure>, words: string) => ({
    failure: { ...failure, message: failure.message || words },
  })
  if (types.failure) return failed(types.failure, '获取行业分类列表失败！')
  // A new shop can do without them.
  if (shops.failure?.refused) toastFailure(shops.failure, '获取店铺列表失败！')
  else if (shops.failure) return failed(shops.failure, '获取店铺列表失败！')
  if (known?.failure) return failed(known.failure, '获取公司信息失败！')

  const application = known?.data
  const sent = application && entryOf(application)
  const stored = storedText(sent)
  const entry = left && isAsStored(sent, left.stored) ? left.entry : (sent ?? newEntry())

  const { shop } = entry
  const industries = industriesOf(types.data)
  const line = industries.find(({ id }) => shop.typeids.split(',').includes(String(id)))
  shop.typeids = line ? typeidsOf(line) : ''

  const isRefused = getDBColInt(application?.companyMsg.state) === 2
  const surroundings = {
    industries,
    headStores: (shops.data ?? []).map(({ id, companyName }) => ({ value: id, text: companyName })),
    refusal: isRefused ? getDBColStr(application?.companyMsg.remark) : undefined,
    password: getDBColStr(application?.guser.password),
  }
  return { data: { surroundings, draft: { entry, stored } } }
}
