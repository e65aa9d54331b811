/*
 * Checks, reads, saves and deletes the addresses for parcels. A row is copied into a form,
 * checked, stripped of emoji and then inserted or edited, depending on whether it has an id. The
 * functions for reading, merging and saving are bundled into one object for the editor, while
 * deletion has its own hook.
 */
import type { Edited } from '@/components/forms/editing'
import type { Fault } from '@/components/forms/form'
import { getFullAddress } from '@/core/addresses'
import { ask, takeFrom } from '@/core/ask'
import { isPhoneNumber } from '@/core/checks'
import { store } from '@/core/store'
import { filterEmoj } from '@/core/text'
import * as AppCommon from '@/services/AppCommon'
import type { ShipAddressRow } from '@/services/account/shipAddresses'
import { inGroups, useDeletion } from './editing'
import { isMobileOf, phoneOf } from './phone'

declare module '@/components/forms/draft' {
  interface Drafts {
    shipAddress: Edited<ShipAddressRow>
  }
}

export const newShipAddress = (): ShipAddressRow => ({
  id: 0,
  userId: store.sidebar.curUserId,
  name: '',
  mobile: '',
  area: '广东省,深圳市,南山区',
  areaCode: '440000,440300,440305',
  address: '',
  postalCode: '',
  selected: 0,
})

/** What the user has to mend first, or nothing. */
export function shipAddressFault({ name, mobile, area, address }: ShipAddressRow): Fault<'name' | 'mobile' | 'area' | 'address'> {
  const { code, number } = phoneOf(mobile)
  // A landline passes by the first test, a mobile number by the pattern of its own dialling code
  // or of the mainland.
  const isPhone = isPhoneNumber(number) || isMobileOf(code, number)
  // Judged without its emoji, since a name made only of them would be sent empty.
  if (!filterEmoj(name).trim()) return { name: '请输入姓名' }
  if (!isPhone) return { mobile: '请输入正确手机号或电话号码！' }
  if (name.length > 40) return { name: '姓名长度超长！' }
  // The code isn't counted. No mobile pattern allows more than 11 digits, so this concerns only
  // numbers let through as landlines.
  if (number.length > 11) return { mobile: '电话长度超长！' }
  if (!area.trim()) return { area: '请选择地区' }
  if (!filterEmoj(address).trim()) return { address: '请输入详细地址' }
  if (address.length > 80) return { address: '地址长度超长！' }
}

/** No parcel has a label for emoji. */
const labelled = ({ name, mobile, address }: ShipAddressRow) => ({
  name: filterEmoj(name),
  mobile: filterEmoj(mobile),
  address: filterEmoj(address),
})

function save(given: ShipAddressRow, way: number) {
  const { id, userId, area, areaCode, postalCode, selected } = given
  const { name, mobile, address } = labelled(given)
  const { curUserId, wxId: xcxAppId } = store.sidebar
  // An id of 0 marks an address that isn't stored yet. Only this branch passes the way on; an edit
  // does without it.
  if (id <= 0) return ask(AppCommon.insertAddress, { userId, name, mobile, area, address, postalCode, xcxAppId, areaCode, way, selected })
  const row = { address, area, areaCode, selected, id, mobile, name, postalCode, userId, xcxAppId }
  // The outer userId is the user logged in now, the one inside the JSON belongs to the row.
  return ask(AppCommon.editAddress, { userId: curUserId, xcxAppId, addressJson: JSON.stringify(row) })
}

/** What is edited of an address: a copy, which the lists know nothing of until it is saved. */
export const shipAddressForm = (row: ShipAddressRow): ShipAddressRow => ({ ...row, address: getFullAddress(row.address) })

/**
 * Describes an address by its content, as a new one has no id to be found by. Emoji are left out
 * here as they are on saving, so the form and its stored row give the same text.
 */
const nameOf = (row: ShipAddressRow) => [row.area, ...Object.values(labelled(row))].join()

/** How an address is read and saved, on its own page and on the sheet above the list. */
export function shipAddressSaving(id: number, way: number) {
  const all = () => takeFrom(ask(AppCommon.getAddrList, { userId: store.sidebar.curUserId, way }), rows => rows.map(shipAddressForm))
  return {
    // A single address is picked from the whole list. Without an id nothing is asked, and the
    // blank form comes back.
    read: async () => (id > 0 ? takeFrom(all(), rows => rows.find(row => row.id === id)) : { data: newShipAddress() }),
    over: inGroups<ShipAddressRow>(['area', 'areaCode', 'address'], ['name'], ['mobile'], ['selected']),
    fault: shipAddressFault,
    save: (row: ShipAddressRow) => save(row, way),
    added: id > 0 ? undefined : { name: nameOf, all: () => takeFrom(all(), rows => rows.map(row => ({ id: row.id, name: nameOf(row) }))) },
    listed: 'addresses' as const,
    failed: id > 0 ? '修改失败' : '添加失败',
  }
}
/**
 * The row is passed as a function, so the question and the request each read it at the moment they
 * need it.
 */
export const useShipAddressDeletion = (row: () => ShipAddressRow) =>
  useDeletion(
    () => `您确定要删除该地址信息吗？\n${row().address}`,
    () => ask(AppCommon.deleteAddress, { id: row().id }),
    '地址删除失败',
  )
