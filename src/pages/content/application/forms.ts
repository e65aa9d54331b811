/*
 * Describes the kinds of partner and checks what an applicant has typed. `applicantFault` returns
 * the first bad field under its own name, so a form can show the message beside it; `type` picks
 * the wording and decides whether the supplier's fields are looked at.
 */
import { isTel } from '@/core/checks'
import { getStrlengthB } from '@/core/text'

/** The partners that the platform looks for, by the number that the application carries. */
export const partners = {
  1: {
    title: '商家入驻',
    partner: '商家',
    heading: '商家入驻说明',
    terms:
      '限期免费合作，不影响门店原有的经营模式，门店没有前期费用，门店不用自掏腰包。门店只需提供引流的菜品图片、门店价及引流价，入驻平台资料等，平台设计好宣传海报，即可对外宣传推广。',
  },
  2: {
    title: '代理加盟',
    partner: '代理商',
    heading: '代理加盟说明',
    terms: '市场大，模式新，投资小，创业优选。',
  },
  3: {
    title: '供应链',
    partner: '供应链',
    heading: '供应链招商说明',
    terms:
      '互联网商业模式创新，让购物更快乐，一个省钱、赚钱，多方共赢的趣味抽奖购物平台，诚征供应商合作（个人用品、零食、饮料、酒水、个护清洁、美妆护肤、个人电器、纸品杯壶、礼品、茶叶、数码配件、游戏、学生用品、箱包、钟表、玩具、门票等），蔬菜、肉类、农副产品、医药、医疗器械，大型电器等暂不征求合作，供应商按底价和平台结算，并一件代发。',
  },
}
export type PartnerType = keyof typeof partners

/**
 * The Applicant type is taken from this value, so a field added here is added to the type as well.
 */
export const empty = { companyname: '', leading: '', leadingtel: '', companysite: '', companyProduct: '', companyScale: '' }
export type Applicant = typeof empty

/** What has to be mended first. An agent's place is a region, everybody else's an address. */
export function applicantFault(applicant: Applicant, type: PartnerType): Partial<Applicant> | undefined {
  const { companyname, leading, leadingtel, companysite, companyProduct, companyScale } = applicant
  if (!companyname.trim()) return { companyname: `${type === 1 ? '商家' : '公司'}名称不能为空！` }
  if (!leading.trim()) return { leading: '联系人不能为空！' }
  if (!leadingtel.trim()) return { leadingtel: '手机号码不能为空！' }
  // Blanks count too, since the number is measured as typed.
  if (leadingtel.length > 13) return { leadingtel: '手机号码不能超过13位！' }
  if (!isTel(leadingtel)) return { leadingtel: '手机号码不正确！应为“XXXX-XXXXXXX”或正确手机格式' }
  // Types 1 and 2 skip this block, so their product and scale may stay empty or be too long.
  if (type === 3) {
    if (!companyProduct.trim()) return { companyProduct: '供应产品不能为空！' }
    if (!companyScale.trim()) return { companyScale: '公司规模不能为空！' }
    // The length counts a Chinese sign twice: 50 of them pass, 51 make 102 and fail.
    if (getStrlengthB(companyProduct) > 100) return { companyProduct: '供应产品不能超过汉字100个字符！' }
    if (getStrlengthB(companyScale) > 100) return { companyScale: '公司规模不能超过汉字100个字符！' }
  }
  if (!companysite.trim()) return { companysite: `${type === 2 ? '地区' : '地址'}不能为空！` }
}
