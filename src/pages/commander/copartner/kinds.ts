/*
 * Describes the kinds of cooperation and checks an application for one of them. The number that
 * looks up a kind in `cooperations` is also the `type` of `cooperationFault`, which returns the
 * first bad field with its message, or undefined when all pass.
 */
import { isPhoneNumber } from '@/core/checks'

/** The partners that the platform looks for, by the number that the application carries. */
export const cooperations: Record<number, { title: string; heading?: string; terms: string[] }> = {
  0: {
    title: '我要供货',
    heading: '征集以下供应商',
    terms: [
      '个人用品、零食、饮料、酒水、个护清洁、美妆护肤、个人电器、纸品杯壶、礼品、茶叶、数码配件、游戏、学生用品、箱包、钟表、玩具、门票等。',
      '(蔬菜、肉类、农副产品、医药、医疗器械，大型电器等暂时不用)',
      '供应商按底价和平台结算，并一件代发。',
    ],
  },
  1: {
    title: '城市合伙人',
    heading: '征集以下合伙人',
    terms: [
      '城市合伙人负责所属区或县的业务发展，共同分享经营收益。如果您在当地服务行业有较多人脉资源，能打造相关团队，有志成就一番事业，欢迎联系我们，及早锁定所在地区唯一名额。',
    ],
  },
  2: {
    title: '频道合作',
    terms: ['如果您需要在“禾木集”平台建立自己的频道，推广自己的商品或品牌，并愿意支付年度推广费用,欢迎联系我们。'],
  },
  3: { title: '门店合作', terms: ['如果您的门店需要上禾木集平台，或者需要我们为您的门店搞活动引流，请联系我们。'] },
}

interface Applicant {
  contact: string
  mobile: string
  addr: string
  companyName: string
}
/** Only a supplier of goods (type 0) needs a company. */
export function cooperationFault({ contact, mobile, addr, companyName }: Applicant, type: number): Partial<Applicant> | undefined {
  // The order decides what is reported: an empty form gets the name's message alone, and the
  // number's format is tested only once there is a number.
  if (!contact.trim()) return { contact: '请输入姓名' }
  if (!mobile) return { mobile: '请输入手机号' }
  if (!isPhoneNumber(mobile)) return { mobile: '请输入正确手机号或电话号码！' }
  if (!addr) return { addr: '请输入地址' }
  if (type === 0 && !companyName.trim()) return { companyName: '请输入公司名称' }
}
