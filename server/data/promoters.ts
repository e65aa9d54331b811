import { samplePicture } from '../system/pictures'
import { RuleType } from '@/services/terms'

/** What shops pay to their promoters, in yuan: for the first `num` payments of each customer, or for all of them (0). */
export const promoterTerms = [
  { companyId: 101, money: 1.8, num: 0, openswitch: 1, remark: '请在顾客下单前出示邀请码' },
  { companyId: 102, money: 0.6, num: 5, openswitch: 1, remark: '' },
  { companyId: 104, money: 0.5, num: 3, openswitch: 1, remark: '' },
  { companyId: 108, money: 0, num: 0, openswitch: 0, remark: '' },
  { companyId: 112, money: 1, num: 0, openswitch: 1, remark: '' },
  { companyId: 115, money: 0.8, num: 0, openswitch: 1, remark: '' },
]

/** What a shop says about its rewards, as markup. */
export const rewardRemarks = [
  {
    type: RuleType.promoters,
    companyId: 101,
    content: '<p>顾客填写您的邀请码并付款，每付款一次为一笔，奖励金<b>实时到账</b>。顾客全额退款时扣回。</p>',
  },
  { type: RuleType.promoters, companyId: 112, content: '<p>外带和堂食都算，每天不限笔数。</p>' },
]

/** By this code somebody is known as the promoter of a shop. */
const codeOf = (userId: number, companyId: number) => `T${companyId}${String(userId).slice(-4)}`

/** A user who promotes a shop, or wants to. `state` 0 is under review until `due` (ms), 1 approved, 2 rejected. */
export const promoter = (userId: number, companyId: number, position: number, state = 0, remark = '', due = Infinity) => {
  const code = codeOf(userId, companyId)
  return {
    userId,
    companyId,
    position,
    state,
    remark,
    due,
    code,
    url: samplePicture('link', Buffer.from(`#/?mutag=16&id=${companyId}&ino=${code}`).toString('base64url')),
    /** The platform's own staff promotes every shop. */
    promo_code: Number(position === 3),
  }
}

export const samplePromoters = () => [
  promoter(1028846, 101, 0, 1),
  promoter(1028846, 102, 4, 1),
  promoter(1028846, 112, 4, 1),
  promoter(1028846, 104, 0, 0, '门店会在一个工作日内审核您的申请，请耐心等待。'),
  promoter(1028846, 108, 1, 2, '店长一职与门店登记的信息不符，请核对后重新申请。'),
  promoter(1036011, 101, 3, 1),
]

/** Whom promoters have brought to a shop. */
export const samplePromoted = () =>
  [1031502, 1035128, 1036094, 1036152, 1036721].map((userId, at) => ({ userId, companyId: at < 3 ? 101 : 102, promoterId: 1028846 }))
