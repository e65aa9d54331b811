import { useRoute } from 'vue-router'
import { useRecord } from '@/components/frame/record'
import { useKeptPage } from '@/components/lists/keptPage'
import { usePagedList } from '@/components/lists/pagedList'
import { ask, takeFrom } from '@/core/ask'
import { goTo } from '@/core/navigation'
import { getDBColInt } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'

const titles = ['新闻', '快乐活动', '平台介绍', '商家增客', '客户惊喜']
/** Only activities are told apart by where they take place: 0 online, any other in the neighbourhood, -1 both. */
function listTitle(type: number, online: number): string {
  const place = type === 1 && online >= 0 ? ` | ${online ? '线下' : '线上'}活动` : ''
  return (titles[type] ?? titles[0]) + place
}

export const openArticle = (id: number) => goTo('/wcpContentView', { id })

/** All articles of the type that the address names, as `lt`; `onl` says where activities take place. */
export function useArticles(size: number) {
  useKeptPage('wcpContentView')
  const { lt, onl } = useRoute().query
  const type = getDBColInt(lt)
  const online = Number.isNaN(parseInt(String(onl))) ? -1 : getDBColInt(onl)
  const wanted = { type, online: online < 0 ? undefined : online }
  const list = usePagedList(page => ask(AppCommon.getWCPContentPageDataList, wanted, page), {
    key: 'id',
    size,
  })
  return { title: listTitle(type, online), list }
}

/** The first article that fits. */
export const useArticle = (wanted: { id: number } | { type: number }) =>
  useRecord(() => takeFrom(ask(AppCommon.getWCPContentPageDataList, wanted, { size: 1, index: 1 }), rows => rows.at(-1)))
