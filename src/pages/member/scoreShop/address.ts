import { getFullAddress } from '@/core/addresses'
import type { ShipAddressRow } from '@/services/account/shipAddresses'

/** The address as it stands on a parcel. A city that is a province of its own is named once. */
export function addressText({ area, address }: Pick<ShipAddressRow, 'area' | 'address'>): string {
  const [county = '', city = '', province = ''] = area.split(',').reverse()
  return `${province.replace(city, '')}${city}${county}  ${getFullAddress(address)}`
}
