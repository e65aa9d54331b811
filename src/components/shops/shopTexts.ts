import { toast } from '@/core/toast'
import type { CompanyRecord } from '@/services/shops/shop'

type Site = Pick<CompanyRecord, 'province' | 'city' | 'area' | 'companySite'>

/** The kinds of regions. Users often leave them out when they write an address. */
const endings = [/省|自治区|直辖市|特别行政区|特区/g, /市|地区|自治州|盟/g, /市辖区|市|自治县|县|自治旗|旗|特区|林区/g]

/** The address of a shop, with the regions added that its text leaves out. */
export function siteText({ province, city, area, companySite }: Site): string {
  const missing = [province, city, area].reduce((before, region, at) => {
    const isNamed = !region || region === before || companySite.includes(region.replace(endings[at], ''))
    return isNamed ? before : before + region
  }, '')
  return [missing, companySite].filter(Boolean).join(' ')
}

const closed: Record<number, string> = { 1: '暂停营业', 2: '已关闭', 3: '待开业，准备中...' }
export const openingText = ({ business, businessTime }: Pick<CompanyRecord, 'business' | 'businessTime'>) =>
  closed[business] ?? `营业时间：${businessTime || '(暂未设置)'}`

export function callShop(phone: string) {
  if (!phone) return toast('暂无电话')
  try {
    window.location.href = `tel:${phone}`
  } catch {
    toast('拨号失败！')
  }
}
