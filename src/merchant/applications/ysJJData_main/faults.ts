/*
 * Checks the typed values of a section before they are taken over. The four exported functions,
 * one to a section, return an object with a single entry, field name to message, for the first
 * check that fails, or undefined when none does. So the order of the checks decides which message
 * is seen. Periods and regions go through shared helpers, and an empty period or region passes.
 */
import { isCardNo, isEMail, isMobilePhone } from '@/core/checks'
import { isDateFormat, parseDate } from '@/core/writtenDates'
import { getStrlengthB } from '@/core/text'
import type { YsMerchantApply } from '@/services/merchant/ysApplication'
import type { Settlement } from './settlement'
import { periodIn } from '../validity'

// What has to be mended first in a section. What is missing only leaves it open.

const forever = '长期'
const isEnd = (text: string) => text === forever || isDateFormat(text)
/** Both ends are dates, in their order; a paper can be good for ever. */
export function isYSValidPeriod(begin: string, end: string): boolean {
  if (!isDateFormat(begin) || !isEnd(end)) return false
  // An open end has to return before the dates are compared, since it is no date to parse. Begin
  // and end on the same day pass.
  return end === forever || parseDate(begin)! <= parseDate(end)!
}
/**
 * The text is split by `periodIn`; one that it can't split is judged as two empty ends.
 */
const periodFault = (text: string, isValid: (begin: string, end: string) => boolean) =>
  text && !isValid(...(periodIn(text) ?? ['', ''])) ? '证件有效期必须填有效起止日期！' : undefined
/**
 * Counts entries, so blanks must be filtered out before, as `codesIn` does: a lone province gives
 * length 1 and the message, but the same province with two empty strings would give 3 and pass.
 */
const regionFault = (codes: readonly string[]) => (codes.length === 1 ? '注册省市代码必须同时填写！' : undefined)

export function custFault(
  { contactMail, mercName, mercShortName }: YsMerchantApply['custInfo'],
  busAddr: string,
  codes: readonly string[],
) {
  if (!isEMail(contactMail)) return { contactMail: '联系人邮箱格式不正确！' }
  if (getStrlengthB(mercName) > 100) return { mercName: '商户名称不能超过100个字符长度！' }
  if (mercShortName.length > 20) return { mercShortName: '商户简称不能超过20个字符长度！' }
  if (getStrlengthB(contactMail) > 50) return { contactMail: '联系人邮箱不能超过50个字符长度！' }
  if (getStrlengthB(busAddr) > 500) return { busAddr: '营业详细地址不能超过500个字符长度！' }
  const region = regionFault(codes)
  if (region) return { region }
}

export function crpFault(
  { crpNm, crpCertNo, crpPhone }: Pick<YsMerchantApply['crpInfo'], 'crpNm' | 'crpCertNo' | 'crpPhone'>,
  validity: string,
) {
  const period = periodFault(validity, isYSValidPeriod)
  if (period) return { period }
  if (!isCardNo(crpCertNo)) return { crpCertNo: '身份证号格式不正确！' }
  if (crpPhone && !isMobilePhone(crpPhone)) return { crpPhone: '法人手机号格式不正确！' }
  if (crpNm.length > 20) return { crpNm: '法人姓名不能超过20个字符长度！' }
  if (getStrlengthB(crpCertNo) > 18) return { crpCertNo: '身份证号不能超过18个字符长度！' }
}

export function busFault(
  { busLicNo, busNm, busAddr }: Pick<YsMerchantApply['busInfo'], 'busLicNo' | 'busNm' | 'busAddr'>,
  validity: string,
  codes: readonly string[],
) {
  // Here only the form of both ends counts, while `isYSValidPeriod` also compares their order.
  const period = periodFault(validity, (begin, end) => isDateFormat(begin) && isEnd(end))
  if (period) return { period }
  const region = regionFault(codes)
  if (region) return { region }
  if (getStrlengthB(busLicNo) > 30) return { busLicNo: '营业执照号不能超过30个字符长度！' }
  if (getStrlengthB(busNm) > 50) return { busNm: '营业执照名称不能超过50个字符长度！' }
  if (getStrlengthB(busAddr) > 500) return { busAddr: '注册地址不能超过500个字符长度！' }
}

export function stlFault({ settleType, stlAccNo, stlAccNm, bankMobile, name, certNo, period: validity }: Settlement) {
  if (!settleType) return { settleType: '请选择结算类型！' }
  if (stlAccNo.length > 30) return { stlAccNo: '银行账号不能超过30个字符长度！' }
  if (stlAccNm.length > 50) return { stlAccNm: '开户户名不能超过50个字符长度！' }
  // For the other types `settlementOf` leaves `name` and `certNo` blank, so the checks of the
  // authorised person below must not be reached.
  if (settleType !== 'private_noncrp') return undefined
  const period = periodFault(validity, isYSValidPeriod)
  if (period) return { period }
  if (!isCardNo(certNo)) return { certNo: '身份证号格式不正确！' }
  if (bankMobile && !isMobilePhone(bankMobile)) return { bankMobile: '手机号格式不正确！' }
  if (bankMobile.length > 11) return { bankMobile: '预留手机号不能超过11个字符长度！' }
  if (name.length > 20) return { name: '被授权人姓名不能超过20个字符长度！' }
  if (certNo.length > 18) return { certNo: '被授权人身份证号不能超过18个字符长度！' }
}
