import { getSysImgUrl } from '@/core/pictures'
import { store } from '@/core/store'
import { getDBColInt, getDBColStr } from '@/core/values'
import type { CompanyType } from '@/services/shops/shop'

export interface ShopType {
  id: number
  name: string
  icon: string
}
/** The grid has ten tiles. The last one opens all types. */
const allTypeCnt = 9

const firstOf = (pictures: unknown) => getDBColStr(pictures).split(',')[0]
const typeOf = ({ id, name, chanUrl, icon }: Partial<CompanyType>): ShopType => ({
  id: getDBColInt(id),
  name: getDBColStr(name),
  icon: getSysImgUrl(firstOf(chanUrl) || firstOf(icon)) || `${store.sidebar.DataUrl}/images/nmti10.png`,
})

/** Each main type, followed by those below it. */
export function allTypes(rows: readonly Partial<CompanyType>[]): ShopType[] {
  const inOrder = [...rows].sort((a, b) => getDBColInt(a.sort) - getDBColInt(b.sort))
  const below = (id: unknown) => inOrder.filter(({ parentid }) => getDBColInt(parentid) === getDBColInt(id))
  return below(0)
    .flatMap(main => [main, ...below(main.id)])
    .map(typeOf)
}
/** As many types as the grid has room for. */
export const typeGrid = (rows: readonly Partial<CompanyType>[]) => allTypes(rows).slice(0, allTypeCnt)
