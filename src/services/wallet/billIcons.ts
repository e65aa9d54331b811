import { store } from '@/core/store'

/** Where the money of a bill comes from: an order at the shop or online, a take-away order, the till. */
type Channel = 0 | 1 | 2

const orderIncome = ['qzv_zjzx_dddd001.png', 'qzv_zjzx_wmdd001.png', 'qzv_zjzx_sydd001.png']
const refund = ['qzv_zjzx_ddtk001.png', 'qzv_zjzx_wmtk001.png', 'qzv_zjzx_sytk001.png']
const commission = 'qzv_admin_fdt_05.png'

/** By the type of the bill; where there are several, one for each channel. */
const icons: Record<number, string | string[]> = {
  1: 'qzv_admin_fdt_043.png',
  2: 'qzv_admin_fdt_01.png',
  3: 'qzv_zjzx_ptkd001.png',
  4: 'qzyappzfblogo.svg',
  5: 'qzv_admin_fdt_045.png',
  6: refund,
  7: 'qzv_zjzx_wmpsf001.png',
  18: orderIncome,
  20: refund,
  22: ['qzv_adm_zjzx_zdxq002.png', 'qzv_zjzx_ptkd002.png', 'qzv_admin_fdt_03.png'],
  26: refund,
  27: orderIncome,
  28: commission,
  29: commission,
  32: refund,
  35: orderIncome,
  36: refund,
  37: orderIncome,
}

/** The picture of a line in a shop's bill. A type without one gives the folder alone, which shows the stand-in. */
export function getMoneyDetailIcon(channel: Channel, type: number): string {
  const icon = icons[type] ?? ''
  return `${store.sidebar.DataUrl}/images/${typeof icon === 'string' ? icon : icon[channel]}`
}
