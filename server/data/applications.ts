/*
 * Makes sample rows for two kinds of applications: users who want to open a shop, and shops that
 * want an account for their payments. Both build on the shop rows, the first to find free ids, the
 * second to make one application per shop from its papers. Within a row the same id runs through
 * the nested parts, so they have to be changed together.
 */
import type { EntryRow, YsApplication } from '../rows/applications'
import { samplePicture } from '../system/pictures'
import { businessLicence, identityCard, type PapersRow } from './papers'
import type { ShopRow } from './shops'
import { digestOf } from './users'

const place = { province: '广东省', city: '深圳市', area: '南山区' }
const [front, inside] = ['shortcake', 'custard'].map(best => samplePicture('front', 'plum', best, 'cookie', 'bubble-tea'))

/** 林小鹿 applies for a bakery. */
function entryRow(id: number, companyName: string, companySite: string, username: string, code: string): EntryRow {
  // The full address is put together from the site and goes into the licence and the identity card
  // alike.
  const [owner, mobile, address] = ['林小鹿', '13800132046', `广东省深圳市南山区${companySite}`]
  return {
    id,
    userId: 1028846,
    state: 1,
    remark: '',
    dueAt: 0,
    companyMsg: {
      id,
      companyName,
      ...place,
      companySite,
      leading: owner,
      leadingTel: mobile,
      companyPhone: mobile,
      typeids: '4',
      chainType: 0,
      chainPid: 0,
      setupTime: '2026-11-03',
      businessTime: '10:00 - 21:30',
      lable: '现做,低糖',
      lable1: '',
      lable2: '',
      companyProfile: '每天现做，卖完就收。',
      companyLogo: samplePicture('shop', 'plum', 'shortcake', 'cookie'),
      photos: `${front},${inside}`,
    },
    companyMsgInfo: {
      id,
      code,
      subjectType: 1,
      license: businessLicence(code, companyName, owner, address, '2026-11-03'),
      hygienic_license: samplePicture('paper', '食品经营许可证', `经营者名称：${companyName}`),
      ...identityCard(owner, '440305199503212046', address),
      shop_sign_url: front,
      business_place_url: inside,
      cashier_desktop_url: inside,
    },
    guser: { id: 7000 + id, username, password: digestOf(`${username}123`) },
  }
}
/** One has become a shop that has nothing yet but its name, the other was refused. Ids go on behind those of the shops. */
export function sampleEntries(shops: ShopRow[]): EntryRow[] {
  // Needs at least one shop, as Math.max of an empty list is -Infinity. If the highest id is 108,
  // the entries get 109 and 110, and their users 7109 and 7110.
  const next = Math.max(...shops.map(({ id }) => id)) + 1
  // Spread behind the second entry's row, this replaces its state 1 and its empty remark. The
  // remark fits the code given there, which has 12 characters.
  const refused = { state: 2, remark: '统一社会信用代码应为18位，请按营业执照填写后重新提交' }
  return [
    entryRow(next, '小鹿手作甜品', '海上世界广场C区108', 'xiaolu', '92440300MA5HXL108A'),
    { ...entryRow(next + 1, '小鹿手作甜品（二店）', '创意园北区12', 'xiaolu2', '92440300MA5H'), ...refused },
  ]
}

/** All shops that sell have an account at Yinsheng. */
export const sampleYsApplications = (shops: ShopRow[], papers: PapersRow[]): YsApplication[] =>
  shops.map(({ id: companyId, companyName: mercName }, at) => {
    // Each shop must have its papers, or taking the row apart throws.
    const { leading, leadingTel, code, setupTime, bankName, bankAccount, ...more } = papers.find(row => row.companyId === companyId)!
    const [id, own] = [at + 1, { id: at + 1, applyId: at + 1 }]
    // The licence date goes without hyphens here: a setupTime of 2026-11-03 becomes 20261103.
    return {
      id,
      companyId,
      dueAt: 0,
      contract: '',
      status: 41,
      rejectReason: '',
      rejectReasonQzv: '',
      applyInfo: { companyId, mercType: 3, mercName, mercShortName: mercName, mccCd: '5812' },
      crpInfo: { ...own, crpNm: leading, crpPhone: leadingTel, certBgn: '20150312', certExpire: '20350312' },
      busInfo: { ...own, busLicNo: code, busNm: mercName, busCertBgn: setupTime.replaceAll('-', ''), busCertExpire: '29991231' },
      stlInfo: { ...own, settleType: 'private_crp', stlAccType: '11', stlAccNo: bankAccount, stlAccNm: leading, bankName },
      picInfo: { ...own, shopSignUrl: more.shop_sign_url, businessPlaceUrl: more.business_place_url },
    }
  })
