import { clsCall, dataOf, restCall, sent } from '@/core/answer'
import { getDateTimeStr3 } from '@/core/dates'
import { getDBColInt, getDBColStr } from '@/core/values'
import { dateOrNull, fields, type ListBody, listOf, type RawRow, rowsOf } from '../rows'

/** What has no picture of its own is shown with this one. */
const pictureOf = (path: unknown) => getDBColStr(path) || '/images/dnewsimg.png'

/** Something that the platform has published. `content` is markup; `description` says the same in a few plain words. */
const contentOf = (row: RawRow) => ({
  id: getDBColInt(row.id),
  ...fields(row, ['title', 'createdate', 'content', 'description'], getDBColStr),
  photo: pictureOf(row.photo),
})
export const getWCPContentPageDataList = restCall('getWCPContentPageDataList', {
  path: 'hemuji-jiekou/exhibitionInfo/list',
  label: '获取公众号内容列表',
  paging: 'pageNum',
  answer: ({ data }: { data: unknown }) => listOf(data).map(contentOf),
})

/** The same of a shop, in one of its channels (`type`). */
export type EmsCnplItem = ReturnType<typeof channelItemOf>
const channelItemOf = (row: RawRow) => ({
  ...fields(row, ['id', 'type'], getDBColInt),
  ...fields(row, ['title', 'content'], getDBColStr),
  photo: pictureOf(row.photo),
  create_dateStr: getDateTimeStr3(dateOrNull(row.create_date), '-', 102),
})
export const getEmsCnplInfoList = clsCall('getEmsCnplInfoList', {
  cls: 'product_business',
  action: 'QueryEmsCnpl',
  label: '获取公众号信息列表',
  paging: 'pSize',
  answer: (body: ListBody) => rowsOf(body).map(channelItemOf),
})

/** Who wants to work with the platform: 1 a merchant, 2 an agent, 3 a supplier. What his form does not ask for stays empty. */
export interface WcpCompanyContent {
  id: 0
  type: number
  companyname: string
  companysite: string
  companyphone: string
  companyProduct: string
  companyScale: string
  leading: string
  leadingtel: string
  content: string
  remark: string
  createBy: string
  createTime: string
  createdate: string
  updateBy: string
  updateTime: string
  updatedate: string
  params: object
}
export const saveWCPCompanyContentInfo = restCall('saveWCPCompanyContentInfo', {
  path: 'hemuji-jiekou/exhibitionEnter',
  label: '保存公众号内容信息',
  record: sent<WcpCompanyContent>(),
  answer: dataOf<unknown>(),
})
