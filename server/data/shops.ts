import type { CompanyRecord } from '@/services/shops/shop'
import { samplePicture } from '../system/pictures'
import { lines, type Sample } from './samples'

/** The platform's own company: shops and product types that belong to no shop hang below it. */
export const platformId = -7

const lineNames = Object.keys(lines)

export const shopTypes = Object.entries(lines).map(([name, thing], i) => ({
  id: i + 1,
  name,
  icon: samplePicture('thing', thing),
  chanUrl: '',
  parentid: 0,
  sort: i + 1,
}))

/** What these shops do for their guests nobody can take home. */
const services = ['休闲娱乐', '美容美发']

export type ShopRow = ReturnType<typeof shopRow>
/** What is told of a shop when it opens. */
type Opening = Omit<Sample, 'city' | 'menu'> & { city: string }
/** A shop as the shop queries answer it. */
export function shopRow(sample: Opening, index: number) {
  const [awning, best, second, ...others] = sample.picture.split(' ')
  const delivers = sample.delivers ? 1 : 0
  // Here guests sit down: they are counted, order from the table and pay at the end.
  const sitsDown = Number(sample.line === '火锅' || sample.isTeaHouse)
  const charges = Number(sample.isTeaHouse ?? false)
  return {
    id: 101 + index,
    pid: platformId,
    state: 1,
    /** 3: all it sells has a special price. */
    type: 0,
    /** 4: the goods are had in the shop. */
    shopType: sample.isMall ? 1 : 4,
    typeId: lineNames.indexOf(sample.line) + 1,
    companyName: sample.name,
    companyProfile: sample.about,
    companyPhone: `0755-2600${1001 + index}`,
    companyLogo: samplePicture('shop', awning, best, second, others[0]),
    companyPhotos: [
      samplePicture('front', awning, best, second, ...others),
      samplePicture('front', awning, second, best, ...others),
    ].join(),
    lable: sample.tags,
    lable2: sample.isMall ? '快递到家' : [delivers && '可外卖', !services.includes(sample.line) && '可自取'].filter(Boolean).join(),
    province: sample.city === '厦门市' ? '福建省' : '广东省',
    city: sample.city,
    area: sample.area,
    companySite: sample.site,
    longitude: sample.at[0],
    latitude: sample.at[1],
    /** 0 open, 1 paused, 2 closed, 3 not yet open */
    business: 0,
    businessTime: sample.hours,
    ccnt: sample.sold,
    ywmcnt: delivers * Math.round(sample.sold / 9),
    heatSort: index + 1,
    finalMaxRedMoney: 0,
    /** How much of its promoted goods somebody can buy in a day. */
    promotionNum: 2,
    /** 41: its payment account is ready. */
    ysMerchantApplyStatus: 41,
    /** Whether it may have members: 1 yes, 2 no longer, 0 not yet. Then its own switch, and where membership counts. */
    memberFunction: sample.memberFunction ?? 1,
    memberSwitch: Number(sample.memberFunction === undefined),
    memberTakeOut: '2,0,1',
    memberQrCode: '',
    menuSwitch: 1,
    // Guests who order from their table are served there: nobody has to show a code.
    verifySwitch: 0,
    peopleSwitch: sitsDown,
    scanCodeSwitch: 1,
    payLaterSwitch: sitsDown,
    rewTableSwitch: 0,
    takeOutSwitch: delivers,
    takeAwaySwitch: 1,
    posSwitch: 1,
    coverChargeSwitch: charges,
    coverChargeMoney: charges * 5,
    coverCostUse: 0,
    tissueSwitch: charges,
    tissueNum: charges * 2,
    tissueMoney: charges,
    minPrice: delivers * 20,
    shippingFree: delivers * 5,
    bgfee: delivers,
    packingCharges: delivers,
    /** What the platform adds to the delivery fee that customers pay. */
    deliverySubsidy: 0,
    distribution: 0,
    weChatQrCodeSwitch: 0,
    weChatQrCodeMerge: samplePicture('code', Buffer.from(`${sample.name}店主的微信`).toString('base64url')),
    ...sample.settings,
  } satisfies Partial<CompanyRecord> & Record<string, unknown>
}
