import type { LocationQuery } from 'vue-router'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { getCurrentShopInvCode, getCurrentTableNo, setCurrentShopInvCode, setCurrentTableNo, setShopInvCodeTableNo } from '@/core/tables'
import { decoded } from '@/core/urls'
import { getDBColInt, getDBColStr } from '@/core/values'
import type { CompanyRecord } from '@/services/shops/shop'
import { hasTable, type Storefront } from './page'

/** A code can serve every shop. What it says is kept under this number until the user has chosen one. */
const everyShop = -9

const textIn = (query: LocationQuery, name: string) => decoded(getDBColStr(query[name]))
export const isForEveryShop = ({ sptag }: LocationQuery) => getDBColInt(sptag) === 1

/** What the link says, and what was scanned in this shop a while ago. `chosenId` is the shop that the user has picked from several. */
export function readEntry(query: LocationQuery, chosenId = 0) {
  const curCompanyId = [chosenId, getDBColInt(query.id), getDBColInt(kept.lifeListCompanyId.read())].find(id => id > 0) ?? 0
  const invited = textIn(query, 'ino')
  const tableSwitch = getDBColInt(query.tableSwitch)
  const curTableNo = tableSwitch === 1 ? store.sidebar.curSelTabNo : textIn(query, 'scanCode') || getCurrentTableNo(curCompanyId)
  const shopInvCode = invited || getCurrentShopInvCode(curCompanyId)

  if (curCompanyId) kept.lifeListCompanyId.write(String(curCompanyId))
  if (isForEveryShop(query)) invited && setCurrentShopInvCode(everyShop, invited)
  else if (shopInvCode) setCurrentShopInvCode(curCompanyId, shopInvCode)
  if (curTableNo) setCurrentTableNo(curCompanyId, curTableNo)

  return {
    curCompanyId,
    curTypeId: getDBColInt(query.pid),
    shopInvCode,
    curTableNo,
    tableSwitch,
    selTAWType: Number(getDBColInt(query.taw) === 1),
  }
}

type Switches = Pick<CompanyRecord, 'id' | 'scanCodeSwitch' | 'payLaterSwitch' | 'rewTableSwitch'>

/** The table as this shop uses it: not every shop serves at tables, and some let invited guests choose one. */
export function tableAt(shop: Switches, page: Pick<Storefront, 'isScan' | 'curTableNo' | 'tableSwitch' | 'shopInvCode'>) {
  const { id, scanCodeSwitch, payLaterSwitch, rewTableSwitch } = shop
  const isRefused = page.isScan === 1 && !scanCodeSwitch && !payLaterSwitch && hasTable(page)
  if (isRefused) setCurrentTableNo(id, '')
  const isInvited = page.shopInvCode !== '' && rewTableSwitch === 1
  return {
    isRefused,
    tableSwitch: page.tableSwitch === 1 || isInvited ? 1 : 0,
    curTableNo: setShopInvCodeTableNo(id, page.shopInvCode, isRefused ? '' : page.curTableNo, rewTableSwitch),
  }
}

// ---- The categories that a guest has scanned: they become his when he logs in ----

export function storeScanPid(shopId: number, typeId: number) {
  const shops = kept.scanShopPidList.read() ?? []
  const known = shops.find(shop => shop.shopId === shopId)
  if (!known) shops.push({ shopId, pidList: [typeId] })
  else if (!known.pidList.includes(typeId)) known.pidList.push(typeId)
  kept.scanShopPidList.write(shops)
}
export const getStoreScanPid = (shopId: number) =>
  kept.scanShopPidList
    .read()
    ?.find(shop => shop.shopId === shopId)
    ?.pidList.at(-1) ?? 0
