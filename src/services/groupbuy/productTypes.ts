/*
 * Turns the server's category rows into entries for screens and finds where a wanted one stands
 * among them. getProductTypeList asks the server, while getSysProductTypeList answers from the
 * common cache when it can and otherwise goes through getProductTypeList, which then refills that
 * cache. Answers from the server pass through dowithCommonGetProductTypeList, which also hands
 * three named types to the store; reading the kept list does not do that.
 */
import { clsCall, ownCall } from '@/core/answer'
import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { getSysImgUrl } from '@/core/pictures'
import type { Value } from '@/core/query'
import { ckPrefix, getCommonCacheValue, parsed, setCommonCacheValue } from '@/core/storage'
import { store } from '@/core/store'
import { getDBColInt, getDBColStr } from '@/core/values'
import { type RawRow, rowsOf } from '../rows'

/** A category of shops and goods. */
export interface ProductTypeEntry {
  id: number
  name: string
  parentId: number
  lottery: number
  show: number
  isShop: number
  icon: string
  checked: boolean
  /** Whether its own types have been fetched, and these. */
  isGetSunData: boolean
  sunlist: ProductTypeEntry[]
  adImgList: { src: string; isShow: boolean }[]
}
declare module '@/core/store/types' {
  interface KeptRecords {
    productType: ProductTypeEntry
  }
}
interface ProductTypes {
  articles: ProductTypeEntry[]
  /** Where the wanted type stands, -1 for nowhere. */
  curProductTypeIndex: number
}

const queryTypes = clsCall('queryTypes', {
  cls: 'product_goodtype',
  action: 'QueryTypes',
  label: '获取商品类型列表',
  answer: rowsOf,
})

/**
 * The usual icon alternates by the row's place in the whole answer, before any filtering: rows 0
 * and 2 get pppct, row 1 gets pppcs.
 */
function entryOf(row: RawRow, position: number): ProductTypeEntry {
  const photo = getDBColStr(row.photo)
  const usual = `${store.sidebar.DataUrl}/images/${position % 2 ? 'pppcs' : 'pppct'}.png`
  const banners = getDBColStr(row.imgs).split(',')
  return {
    id: getDBColInt(row.id),
    name: getDBColStr(row.productTypeName),
    parentId: getDBColInt(row.parentId),
    lottery: getDBColInt(row.lottery),
    show: getDBColInt(row.show),
    isShop: getDBColInt(row.isShop),
    icon: photo ? getSysImgUrl(photo) : usual,
    checked: false,
    isGetSunData: false,
    sunlist: [],
    adImgList: banners.map((path, at) => ({ src: getSysImgUrl(path.trim()), isShow: at === 0 })).filter(({ src }) => src),
  }
}

/** Three types have a part of their own: screens find them by what the store remembers. */
const remember: Record<string, (type: ProductTypeEntry) => void> = {
  本地生活: ({ id }) => store.tooggleLocalLiveTypeID(id),
  平台推荐: ({ id }) => store.toogglePlatRecommendTypeID(id),
  抽奖: ({ id, name }) => store.tooggleMeetLotteryTypeObj({ id, name }),
}

const cacheKey = `${ckPrefix}ProductTypeList`
const positionOf = (types: ProductTypeEntry[], wantedId: number) => types.findIndex(({ id }) => Number(id) === Number(wantedId))

/**
 * Types are remembered before the filter, so the store learns of a special type even when the list
 * hides it. The index counts within the filtered list, so a hidden type gives -1.
 */
function dowithCommonGetProductTypeList(rows: RawRow[], wantedId: number, keepList: boolean, isOfZone: boolean): ProductTypes {
  const all = rows.map(entryOf)
  all.forEach(type => remember[type.name]?.(type))
  // Only a zone has tabs for the types of shops as well.
  const articles = all.filter(({ name, isShop }) => (isOfZone || isShop !== 1) && !store.sidebar.filterTypeNameList.includes(name))
  // An empty list is not written, so it can't replace one that was kept. JSON turns the date into
  // text, which is why the reader builds a Date from it again.
  if (articles.length && keepList) setCommonCacheValue(cacheKey, JSON.stringify({ productTypeList: articles, getTime: new Date() }))
  return { articles, curProductTypeIndex: positionOf(articles, wantedId) }
}

type Wanted = Readonly<Record<string, Value | undefined>>

export const getProductTypeList = ownCall(
  'getProductTypeList',
  async (wantedId: number, wanted: Wanted, keepList: boolean = false): Promise<Outcome<ProductTypes>> => {
    const { data, failure } = await ask(queryTypes, wanted)
    // The mere presence of the key stype marks a zone, even if its value is undefined.
    return failure ? { failure } : { data: dowithCommonGetProductTypeList(data, wantedId, keepList, 'stype' in wanted) }
  },
)

/** The platform's own types: what was kept is shown at once while it is fresh, or while newer ones are on their way. */
export const getSysProductTypeList = ownCall(
  'getProductTypeList',
  async (forceReload: boolean, wantedId: number): Promise<Outcome<ProductTypes>> => {
    const ofPlatform = { companyId: store.sidebar.companyId, typeId: 1, sField: 'sort', sOrder: 'asc' }
    const kept = forceReload ? null : parsed<{ productTypeList: ProductTypeEntry[]; getTime: string }>(getCommonCacheValue(cacheKey))
    const minutes = kept ? Math.floor((Date.now() - new Date(kept.getTime).getTime()) / 60000) : 0
    const isOld = store.sidebar.isOffLineCache && minutes > 60
    // Minutes are whole, so 10 minutes 59 seconds still counts as fresh. At 30 minutes the caller
    // waits for the server; at 90 he waits only without isOffLineCache, since otherwise isOld lets
    // the kept list through.
    if (!kept?.productTypeList?.length || (minutes > 10 && !isOld)) return ask(getProductTypeList, wantedId, ofPlatform, true)

    // Not awaited: the newer list goes to the cache for later calls, and this caller gets the kept
    // one.
    if (isOld) void ask(getProductTypeList, wantedId, { show: 0, ...ofPlatform }, true)
    return { data: { articles: kept.productTypeList, curProductTypeIndex: wantedId > 0 ? positionOf(kept.productTypeList, wantedId) : -1 } }
  },
)
