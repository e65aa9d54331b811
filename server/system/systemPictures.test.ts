/*
 * Collects the icon names that the wallet gives for each bill type on channels 0, 1 and 2, and
 * checks that drawing each distinct name yields SVG text.
 */
import { expect, test } from 'vitest'
import { BillType, ShopBillType } from '@/services/terms'
import { getMoneyDetailIcon } from '@/services/wallet/billIcons'
import { drawSystemPicture } from './systemPictures'

test('each movement of a shop’s money has its picture, wherever it was sold', () => {
  const types = Object.values({ ...BillType, ...ShopBillType })
  const names = types.flatMap(type => ([0, 1, 2] as const).map(channel => getMoneyDetailIcon(channel, type)))
  for (const name of new Set(names)) expect(drawSystemPicture(name), name).toContain('<svg')
})
