import { store } from '@/core/store'
import { BillType, ShopBillType } from '../terms'

/** Where the money of a bill comes from: an order at the shop or online, a take-away order, the till. */
type Channel = 0 | 1 | 2

const orderIncome = ['qzv_zjzx_dddd001.png', 'qzv_zjzx_wmdd001.png', 'qzv_zjzx_sydd001.png']
const refund = ['qzv_zjzx_ddtk001.png', 'qzv_zjzx_wmtk001.png', 'qzv_zjzx_sytk001.png']
const commission = 'qzv_admin_fdt_05.png'

/** By the type of the bill; where there are several, one for each channel. */
const icons: Record<number, string | string[]> = {
  [ShopBillType.share]: 'qzv_admin_fdt_043.png',
  [ShopBillType.toWechat]: 'qzv_admin_fdt_01.png',
  [ShopBillType.service]: 'qzv_zjzx_ptkd001.png',
  [BillType.withdrawn]: 'qzyappzfblogo.svg',
  [ShopBillType.tax]: 'qzv_admin_fdt_045.png',
  [ShopBillType.olderRefund]: refund,
  [ShopBillType.delivery]: 'qzv_zjzx_wmpsf001.png',
  [BillType.paid]: orderIncome,
  [BillType.paidBack]: refund,
  [BillType.won]: ['qzv_adm_zjzx_zdxq002.png', 'qzv_zjzx_ptkd002.png', 'qzv_admin_fdt_03.png'],
  [BillType.outsidePaidBack]: refund,
  [BillType.paidOutside]: orderIncome,
  [ShopBillType.rebate]: commission,
  [ShopBillType.commission]: commission,
  [ShopBillType.refund]: refund,
  [BillType.paidWithCoins]: orderIncome,
  [BillType.coinsPaidBack]: refund,
  [BillType.paidWithStored]: orderIncome,
}

/** The picture of a line in a shop's bill. A type without one gives the folder alone, which shows the stand-in. */
export function getMoneyDetailIcon(channel: Channel, type: number): string {
  const icon = icons[type] ?? ''
  return `${store.sidebar.DataUrl}/images/${typeof icon === 'string' ? icon : icon[channel]}`
}
