import { samplePicture } from '../system/pictures'
import type { ShopRow } from './shops'
import type { AccountRow } from './users'

/** The surnames are those of the shops' owners. Whoever has an account has its phone as well. */
const owners = ['黄志强', '林雅文', '陈桂兰', '何建民', '吴海生', '郑一鸣', '罗婉仪', '周子轩']

const forever = '长期'
export const identityCard = (name: string, idNumber: string, address: string) => ({
  cardPositive: samplePicture('paper', '居民身份证', `姓名：${name}`, `住址：${address}`, `公民身份号码：${idNumber}`),
  cardBack: samplePicture('paper', '中华人民共和国居民身份证', '签发机关：深圳市公安局', '有效期限：2015.03.12-2035.03.12'),
})
export const businessLicence = (code: string, name: string, owner: string, address: string, since: string) =>
  samplePicture(
    'paper',
    '营业执照',
    `统一社会信用代码：${code}`,
    `名称：${name}`,
    `法定代表人：${owner}`,
    `住所：${address}`,
    `营业期限：${since}至${forever}`,
  )

/** What photos say whose words the server can't know, by the document that is looked for. */
const address = '深圳市南山区粤海街道科苑路15号'
const { cardPositive, cardBack } = identityCard('王芳', '440305198807152026', address)
export const sampleDocuments: Record<string, string> = {
  businessLicense: businessLicence('92440300MA5H8K3T2X', '深圳市南山区芳姐小吃店', '王芳', address, '2021-03-18'),
  idCard: `${cardPositive}~${cardBack}`,
  bankAccount: samplePicture('paper', '储蓄卡', '卡号：6222024000088663152'),
  bankAccountLicense: samplePicture('paper', '开户许可证', '账号：4000023309200188663', '存款人名称：深圳市南山区芳姐小吃店'),
}

/** What a shop has told the platform of itself and shows nobody else. */
export type PapersRow = ReturnType<typeof papersOf>
export function papersOf({ id, companyName, province, city, area, companySite, companyPhotos, typeId }: ShopRow, mobile?: string) {
  const leading = owners[id % owners.length]
  const address = province + city + area + companySite
  const [code, setupTime] = [`91440300MA5F${id * 7919}`, `20${10 + (id % 12)}-05-18`]
  const [front, inside] = companyPhotos.split(',')
  return {
    companyId: id,
    leading,
    /** Codes for what is delicate go to the first, those for refunds to the second, where there is one. */
    leadingTel: mobile ?? `1380013${7000 + id}`,
    refundPhone: '',
    setupTime,
    typeids: String(typeId),
    chainType: 0,
    chainPid: 0,
    shop_qrcode: '',
    bankName: '中国工商银行深圳南山支行',
    bankAccount: `62220240000123${4000 + id}`,
    wxWithdrawClientUserId: '',
    alipayWithdrawClientUserId: '',
    remark: '',
    /** 0 a company, 1 a sole trader. */
    subjectType: 1,
    code,
    license: businessLicence(code, companyName, leading, address, setupTime),
    hygienic_license: samplePicture('paper', '食品经营许可证', `经营者名称：${companyName}`, `有效期至：${forever}`),
    ...identityCard(leading, `44030519850518${1000 + id}`, address),
    shop_sign_url: front,
    business_place_url: inside,
    cashier_desktop_url: inside,
    other: '',
  }
}
export const samplePapers = (shops: ShopRow[], accounts: AccountRow[]) =>
  shops.map(shop => papersOf(shop, accounts.find(({ companyId }) => companyId === shop.id)?.mobile))
