import { clsCall, wholeBody } from '@/core/answer'
import { getDateTimeStr, getDBColDate } from '@/core/dates'
import { filterHtmlContent } from '@/core/text'
import { getDBColInt, getDBColStr, idOf } from '@/core/values'
import { dateOrNull, fields, type ListBody, money, type RawRow, rowsOf } from '../rows'

const kinds: Record<number, string> = { 0: '满减券', 1: '抵扣券', 2: '折扣券' }

const wholes = [
  'companyId', // The shop that takes it.
  'couponId',
  'mold', // What it does, see `kinds`.
  'mbty', // What the user got it for.
  'isNew',
  'isUsed',
  'superposition',
  'validday',
  'lottery',
] as const
const amounts = [
  'couponMoney',
  'fullMoney', // What the order has to come to.
  'discount', // In tenths: 8.5 takes 15 % off.
] as const
const texts = ['name', 'ruleContent', 'awayorderid', 'useorderid', 'useType', 'applyType'] as const

/** A coupon of the user. */
export type CouponRow = ReturnType<typeof couponOf>

function couponOf(row: RawRow) {
  const facts = {
    id: idOf(row.id),
    ...fields(row, wholes, getDBColInt),
    ...fields(row, amounts, money),
    ...fields(row, texts, getDBColStr),
  }
  const validDate = getDBColDate(row.over_date)
  return {
    ...facts,
    couponTypeName: kinds[facts.mold] ?? '',
    content: filterHtmlContent(getDBColStr(row.content)).trim() || facts.name,
    applyTypeList: facts.applyType ? facts.applyType.split(',') : [],
    ...fields(row, ['createDate', 'startTime', 'endTime'], getDBColDate),
    validDate,
    validDateStr: getDateTimeStr(validDate, '-'),
    updateDateStr: getDateTimeStr(dateOrNull(row.updateDate), '-'),
  }
}

const dowithCommonGetCouponList = (body: ListBody | null) => rowsOf(body).map(couponOf)

/** `cnt` counts the coupons of all pages. */
export const getCouponList = clsCall('getCouponList', {
  cls: 'product_coupons',
  action: 'QueryUserSpellCoupons',
  label: '获取优惠券列表',
  paging: 'pSize',
  answer: (body: ListBody & { cnt?: unknown }) => ({ articles: dowithCommonGetCouponList(body), cnt: getDBColInt(body.cnt) }),
})

export const setViewedCouponList = clsCall('setViewedCouponList', {
  cls: 'product_coupons',
  action: 'UpdateUseSpellCouponsVW',
  label: '更新优惠券已查看状态',
  answer: wholeBody<object>(),
})
