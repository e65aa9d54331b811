import { clsCall, dataOf, sent } from '@/core/answer'
import { getDateTimeStr, getDBColDate } from '@/core/dates'
import { getSysImgUrl } from '@/core/pictures'
import { store } from '@/core/store'
import { getDBColInt, getDBColStr, textOf } from '@/core/values'
import { fields, headPicture, money, pathsOf, type RawRow } from '../rows'

const wholes = [
  'id',
  'userId',
  'companyId',
  'spellGroupPeriodsId',
  'anonymous',
  'productEvaluate', // 1 to 5 stars.
  'replyCnt',
  // What the reviewer has won with the order: red packets and big prizes.
  'redCnt',
  'productCnt',
] as const
const texts = ['mallProductId', 'mallProductName', 'orderId', 'note'] as const

/** A review of a product, or a reply to one. */
export type GWCommentRow = ReturnType<typeof commentOf>

/** Two characters have no middle to hide. */
const masked = (name: string) => name.replace(/^(.).+(.)$/su, '$1**$2')

const endOf = (number: string) => number && `尾号${number.slice(-4)}`

function commentOf(row: RawRow) {
  const facts = fields(row, wholes, getDBColInt)
  const nickname = getDBColStr(row.nickname)
  return {
    ...facts,
    ...fields(row, texts, getDBColStr),
    /** As everybody may read it: gifts are fetched by a code that begins with the number of their order. */
    orderNo: facts.userId === store.sidebar.curUserId ? getDBColStr(row.orderId) : endOf(getDBColStr(row.orderId)),
    redAmount: money(row.redAmount),
    nickname: facts.anonymous === 1 ? masked(nickname) : nickname,
    headerImg: headPicture(row.headerImg),
    createDateStr: getDateTimeStr(getDBColDate(row.createDate), '.'),
    content: textOf(row.content),
    gwComImgList: pathsOf(row.pic).map(getSysImgUrl),
  }
}

interface Count {
  c: number
}
/** One page of reviews; of all that fit, how many there are, by stars, and with pictures. */
export interface CommentData {
  dataList?: RawRow[] | null
  countmap?: Count
  evaluatemaplist?: (Count & { productEvaluate: number })[]
  picmap?: Count
}

const dowithCommonGetGWCommentList = (data: CommentData | null) => (data?.dataList ?? []).map(commentOf)

export const getGWCommentList = clsCall('getGWCommentList', {
  cls: 'main_productComment',
  action: 'productCommentList',
  label: '查询评论',
  paging: 'pageSize',
  answer: ({ data }: { data: CommentData | null }) => ({ ...data, dataList: dowithCommonGetGWCommentList(data) }),
})

/** What is sent of a review. `pic` holds paths joined by commas, `parentId` names the review that a reply belongs to. */
export interface ProductComment {
  id: number
  parentId: number
  content: string
  pic: string
  havePic: number
  note: string
  productEvaluate: number
  productCompliance: number
  logisticsEvaluate: number
  serviceAttitude: number
  mallProductId: string
  mallProductName?: string
  orderId: string
  spellGroupPeriodsId: number
  userId: number
  headerImg: string
  nickname: string
  anonymous: number
  redCnt: number
  redAmount: number
  productCnt: number
}
/** A new review can bring a red packet: `redmoney`, in yuan. */
export const saveGWCommentInfo = clsCall('saveGWCommentInfo', {
  cls: 'main_productComment',
  action: 'saveProductComment',
  label: '更新评论',
  before: ['userId'],
  record: sent<ProductComment | { id: number; deleteStatus: 0 }>('datajson'),
  answer: dataOf<{ dataModel?: { id: number; redmoney?: unknown } } | null>(),
})
