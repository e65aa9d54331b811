import { ref, shallowRef, watch } from 'vue'
import { whileOnScreen } from '@/components/frame/onScreen'
import { ask, toastFailure } from '@/core/ask'
import * as AppCommon from '@/services/AppCommon'
import type { EmsCnplItem } from '@/services/content/contentPages'

/** What a shop tells of itself, by the number of the channel. All but the lists have one text, which opens at once. */
const channels: { title: string; isList?: boolean }[] = [
  { title: '品牌简介' },
  { title: '最新活动', isList: true },
  { title: '联系客服' },
  { title: '加盟优势' },
  { title: '引流复购工具' },
  { title: '投资预算分析' },
  { title: '城市合伙人招募' },
]
export const channelOf = (type: number) => channels[type] ?? { title: '新闻', isList: true }

/** The text that was opened last: its page shows it at once, and asks whether there is a newer one. */
export const openedItem = shallowRef<EmsCnplItem>()

// ---- The window is named after the shop whose texts are read ----

const ownTitle = document.title
const shopName = ref('')
let named = 0

export async function readShopName(id: number) {
  named = id
  shopName.value = ''
  const { data, failure } = await ask(AppCommon.getCompanyList, { business: '0,1,2,3', Id: id }, { size: 1, index: 1 })
  if (named !== id) return
  if (failure) toastFailure(failure, '获取店铺信息失败！')
  else shopName.value = data[0]?.companyName ?? ''
}
export const useShopTitle = () =>
  whileOnScreen(() => {
    const stop = watch(shopName, name => void (document.title = name || ownTitle), { immediate: true })
    return () => {
      stop()
      document.title = ownTitle
    }
  })
