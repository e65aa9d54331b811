import { clsCall, ownCall, wholeBody } from '@/core/answer'
import { ask } from '@/core/ask'
import { getDateTimeStr, getDBColDate } from '@/core/dates'
import { findLast } from '@/core/lists'
import { getSysImgUrl } from '@/core/pictures'
import type { Value } from '@/core/query'
import { getDBColInt, getDBColStr } from '@/core/values'
import { giftKinds } from './gwTerms'
import { defaultPicture, fields, firstPicture, type ListBody, type RawRow, rowsOf } from '../rows'

/** One gift that comes with an order. */
type GWGiftEntry = ReturnType<typeof giftOf>
/** The gifts of an order and what is true of all of them. */
export type GWGiftInfo = ReturnType<typeof giftInfoOf>

/** The fields of a gift of the group buy, and those of one that comes with the product. */
const fieldsByKind = [
  { shop: 'cid_gift', id: 'spell_gift_id', text: 'fdepict', photos: 'photos' },
  { shop: 'pcid_gift', id: 'spell_product_gift_id', text: 'pdepict', photos: 'pphotos' },
]

function giftOf(row: RawRow) {
  const whole = fields(row, ['id', 'hx_day', 'hx_status', 'invalid', 'iszg'], getDBColInt)
  const kind = fieldsByKind[Number(whole.iszg === 1)]
  const update_date = getDBColDate(row.update_date)
  return {
    ...whole,
    ...fields(row, ['order_id', 'update_by'], getDBColStr),
    fdepict: getDBColStr(row[kind.text]),
    spell_gift_id: getDBColInt(row[kind.id]),
    shopId: getDBColInt(row[kind.shop]),
    photos: firstPicture(row[kind.photos]),
    qrcode: getSysImgUrl(getDBColStr(row.qrcode)),
    createDate: getDBColDate(row.create_date),
    update_date,
    update_dateStr: getDateTimeStr(update_date, '-', true),
  }
}

/** Sums up gifts, all that an answer holds or those of one order among them (`order_id`). */
export function giftInfoOf(list: GWGiftEntry[]) {
  /** The last gift that says something is believed. */
  const last = <Value>(read: (gift: GWGiftEntry) => Value) => findLast(list.map(read), Boolean)
  const hxCnt = list.filter(gift => gift.hx_status === 1).length
  const has = (isOfProduct: boolean) => list.some(gift => (gift.iszg === 1) === isOfProduct)
  return {
    exist: list.length > 0,
    gid: last(gift => gift.spell_gift_id) ?? 0,
    name: last(gift => gift.fdepict) ?? '',
    photoUrl: last(gift => gift.photos !== defaultPicture() && gift.photos) || defaultPicture(),
    hxQRCode: last(gift => gift.qrcode) ?? '',
    shopId: last(gift => gift.shopId) ?? 0,
    hxDays: last(gift => gift.hx_day) ?? 0,
    createDate: list.at(-1)?.createDate ?? new Date(),
    allCnt: list.length,
    hxCnt,
    noCnt: list.length - hxCnt,
    /** 1 once all are handed out. */
    hxStatus: Number(list.length > 0 && hxCnt === list.length),
    linkNoTag: giftKinds(has(false), has(true)),
    list,
  }
}

export const dowithCommonGetGWGiftData = (body: ListBody | null) =>
  giftInfoOf(
    rowsOf(body)
      .map(giftOf)
      .filter(gift => gift.invalid !== 1),
  )

const query = { cls: 'product_business', action: 'QueryGift', label: '获取赠品信息', answer: dowithCommonGetGWGiftData } as const
const giftsOfUser = clsCall('getGWGiftData', { ...query, signed: ['userId'] })
/** Those of several orders, joined by commas, whoever has bought them: `userId` is empty, and signed all the same. */
export const getOrderGiftByOId = clsCall('getOrderGiftByOId', { ...query, signed: ['userId'] })
const giftsOfAnybody = clsCall('getGWGiftData', query)
/** Those of a user, or with 0 of anybody. */
export const getGWGiftData = ownCall('getGWGiftData', (userId: number, wanted: Readonly<Record<string, Value | undefined>>) =>
  userId > 0 ? ask(giftsOfUser, { ...wanted, userId }) : ask(giftsOfAnybody, wanted),
)

export const updateGWGiftData = clsCall('updateGWGiftData', {
  cls: 'product_business',
  action: 'UpdateGift',
  label: '更新赠品信息',
  signed: ['userId'],
  answer: wholeBody<object>(),
})
export const setGWGiftData = clsCall('setGWGiftData', {
  cls: 'product_business',
  action: 'getgifttest',
  label: '处理赠品信息',
  answer: wholeBody<object>(),
})
