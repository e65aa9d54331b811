/*
 * Maps the page's entry to server parameters and tells whether it names a product or a period. A
 * condition that fails spreads as false and so adds no key.
 */
import { Arrival } from '@/components/products/productLinks'
import type { Entry } from './entry'

export const isProductNamed = ({ curGId, curSid, curProductId }: Entry) => curGId > 0 || curSid > 0 || curProductId !== 0
export const isPeriodNamed = ({ loginType, curSid }: Entry) => loginType === Arrival.toCase || curSid > 0

/** How the server is asked for what the page is to show. */
export function wanted({
  curGId,
  curProductId,
  curType,
  curGWNum,
  curCompanyId,
  curSid,
  isGetAllStat,
  ...page
}: Entry & { curUserId: number }) {
  const { loginType, curMbId, curUserId } = page
  // Type 0 is passed on, only a negative one is dropped. The number is held back for types 5 and
  // 6.
  const byProduct = {
    pid: curProductId || undefined,
    ...(curType >= 0 && { type: curType }),
    ...(curGWNum > 0 && ![5, 6].includes(curType) && { num: curGWNum }),
    ...(curCompanyId > 0 && { companyId: curCompanyId }),
  }
  const ofCommander = curMbId > 0 && { mbId: curMbId }
  // The narrower id wins: curGId 3 with curSid 30 sends gid 3 and sid 30, but neither pid nor
  // gstatus.
  return {
    ...(curGId > 0 ? { gid: curGId } : byProduct),
    ...(curSid > 0 ? { sid: curSid } : { gstatus: isGetAllStat === 1 ? '0,1' : '0' }),
    ...(loginType === Arrival.toCase || (loginType !== Arrival.plain && ofCommander)
      ? { mbfg: 1, ...ofCommander }
      : (loginType === Arrival.plain || curSid <= 0) && { mbfg: 0 }),
    ...(curUserId > 0 && { suId: curUserId }),
    lottery: '0,1',
    business: '0,1,2',
  }
}
