import { clsCall, dataOf, restCall, sent } from '@/core/answer'

/** Something that the platform has published. `content` is markup; `description` says the same in a few plain words. */
export interface WcpContent {
  id: number
  title: string
  photo: string
  createdate: string
  content: string
  description: string
}
export const getWCPContentPageDataList = restCall('getWCPContentPageDataList', {
  path: 'hemuji-jiekou/exhibitionInfo/list',
  label: '获取公众号内容列表',
  paging: 'pageNum',
  answer: ({ data }: { data: Partial<WcpContent>[] | null }) => data ?? [],
})

/** The same of a shop, in one of its channels (`type`). */
export interface EmsCnplItem {
  id: number
  title: string
  photo: string
  content: string
  type: number
  create_date: string | number
}
export const getEmsCnplInfoList = clsCall('getEmsCnplInfoList', {
  cls: 'product_business',
  action: 'QueryEmsCnpl',
  label: '获取公众号信息列表',
  paging: 'pSize',
  answer: ({ data }: { data: Partial<EmsCnplItem>[] | null }) => data ?? [],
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
