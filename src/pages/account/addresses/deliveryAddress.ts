/*
 * Turns a stored delivery address into a form and the form back into what is sent. Street, place
 * name and house number share one stored text, and the area and its codes are comma lists of three
 * levels; reading splits them and sending joins them again. The form has to pass the fault check
 * before it is sent, because sending relies on a chosen place.
 */
import type { Edited } from '@/components/forms/editing'
import type { Fault } from '@/components/forms/form'
import { type SelMapAddress, store } from '@/core/store'
import { filterEmoj, getStrlengthB } from '@/core/text'
import type { AddressRow, SentAddress } from '@/services/account/addressBook'
import { isMobileOf, phoneOf } from './phone'

const separator = '%|%'
const levelsOf = (text: string) => {
  const levels = text.split(',')
  // Fewer than three levels count as none, so a partial area is blanked as a whole instead of
  // shifting a city into the wrong slot.
  return levels.length < 3 ? ['', '', ''] : levels
}

/** The place of an address, as the map names it. */
export function placeOf({ address, area, areaCode, lon, lat }: AddressRow): SelMapAddress {
  const levels = levelsOf(area)
  const [province, city, district] = levels
  const [provinceCode, cityCode, districtCode] = levelsOf(areaCode)
  // The default works only when the text has no separator: then the whole text is the street, and
  // the place name is what remains once each area level is cut out of it.
  const [street, name = levels.reduce((rest, level) => rest.replace(level, ''), address)] = address.split(separator)
  return {
    name,
    address: street,
    // A municipality is its own province.
    province: province.includes(city) ? city : province,
    city,
    area: district,
    provinceCode,
    cityCode,
    areaCode: districtCode,
    lng: lon,
    lat,
  }
}
export const houseNumberOf = ({ address }: AddressRow) => address.split(separator)[2] ?? ''

// ---- What is filled in ----

export interface DeliveryForm {
  id: number
  /**
   * Missing until a place has been chosen, as in a new form.
   */
  place?: SelMapAddress
  houseNumber: string
  name: string
  sex: number
  mbAreaCode: string
  mobile: string
}

declare module '@/components/forms/draft' {
  interface Drafts {
    deliveryAddress: Edited<DeliveryForm>
  }
}

export const newDeliveryForm = (): DeliveryForm => ({ id: 0, houseNumber: '', name: '', sex: 1, mbAreaCode: '+86', mobile: '' })

export function deliveryFormOf(row: AddressRow): DeliveryForm {
  const { id, name, sex } = row
  const { code: mbAreaCode, number: mobile } = phoneOf(row.mobile)
  return { id, place: placeOf(row), houseNumber: houseNumberOf(row), name, sex, mbAreaCode, mobile }
}

/** What the user has to mend first, or nothing. */
export function deliveryFault(form: DeliveryForm): Fault<'place' | 'houseNumber' | 'name' | 'mobile'> {
  const { place, name, mbAreaCode, mobile } = form
  // This has to come first: the length check at the end reads the place without testing it.
  if (!place) return { place: '请先选择收货地址！' }
  if (!name.trim()) return { name: '联系人不能为空！' }
  if (!mobile.trim()) return { mobile: '手机号不能为空！' }
  if (getStrlengthB(name) > 60) return { name: '联系人不能超过60个字符长度！' }
  // Checked before the pattern, so that a number with a digit too many gets the more exact
  // message.
  if (mobile.length > 11) return { mobile: '手机号不能超过11位！' }
  if (!isMobileOf(mbAreaCode, mobile)) return { mobile: '手机号不正确！' }
  // The server would cut a longer address, and lose the house number first.
  if (getStrlengthB(addressOf(form)) > 255) return { houseNumber: '地址长度超长！' }
}

/** Some users repeat the street before their house number. */
const addressOf = ({ place, houseNumber }: DeliveryForm) =>
  [place!.address, place!.name, filterEmoj(houseNumber).replace(place!.address, '')].join(separator)

export function sentAddressOf(form: DeliveryForm): SentAddress {
  const { id, name, sex, mbAreaCode, mobile } = form
  // Throws when no place is chosen, so call it only after the fault check has found nothing.
  const { province, city, area, provinceCode = '', cityCode = '', areaCode, lng: lon, lat } = form.place!
  return {
    id,
    userId: store.sidebar.curUserId,
    name: filterEmoj(name),
    sex,
    mobile: `${mbAreaCode} ${mobile}`,
    area: [province, city, area].join(),
    areaCode: [provinceCode, cityCode, areaCode].join(),
    address: addressOf(form),
    lon,
    lat,
    way: '0',
  }
}
