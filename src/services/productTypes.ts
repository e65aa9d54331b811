/*
 * Fetches the categories of shops and goods, turns the server's rows into entries for the screens
 * and keeps the finished list in the common cache. A platform request first looks at that cache,
 * and its age decides between showing it, fetching anew, or both. Only a negative tag sends a
 * fetched body through the folding step, which also writes the cache and remembers the ids of
 * three special types in the store.
 */
import { answerOf, callBack, clsCall, type Page, wholeBody } from '@/core/answer'
import type { Extra } from '@/core/query'
import { getSysImgUrl } from '@/core/pictures'
import { ckPrefix, getCommonCacheValue, parsed, setCommonCacheValue } from '@/core/storage'
import { store } from '@/core/store'
import { getDBColInt, getDBColStr } from '@/core/values'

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
export interface ProductTypes {
  articles: ProductTypeEntry[]
  /** Where the wanted type stands, -1 for nowhere. */
  curProductTypeIndex: number
}

type Row = Record<string, unknown>
type Body = { rspCode?: number | string; data: Row[] }

const queryTypes = clsCall('queryTypes', {
  cls: 'product_goodtype',
  action: 'QueryTypes',
  label: '获取商品类型列表',
  answer: wholeBody<Body>(),
})

function entryOf(row: Row, position: number): ProductTypeEntry {
  const photo = getDBColStr(row.photo)
  // Types without a photo take turns between two pictures: position 0 gets `pppct`, position 1
  // `pppcs`.
  const usual = `${store.sidebar.DataUrl}/images/${position % 2 ? 'pppcs' : 'pppct'}.png`
  const banners = getDBColStr(row.imgs).split(',')
  return {
    id: row.id as number,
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

/** Three types have a part of their own: screens find them by the ids that are remembered here. */
const remember: Record<string, (type: ProductTypeEntry) => void> = {
  本地生活: ({ id }) => store.tooggleLocalLiveTypeID(id),
  平台推荐: ({ id }) => store.toogglePlatRecommendTypeID(id),
  抽奖: ({ id, name }) => store.tooggleMeetLotteryTypeObj({ id, name }),
}

const cacheKey = `${ckPrefix}ProductTypeList`
/**
 * Both ids are made numbers, since a row's id is taken over as it came and may be a text.
 */
const positionOf = (types: ProductTypeEntry[], wantedId: number) => types.findIndex(({ id }) => Number(id) === Number(wantedId))

export function dowithCommonGetProductTypeList(body: Body | null, wantedId: number, _tag: number, keepList: boolean): ProductTypes {
  const rows = Number(body?.rspCode) === 0 && Array.isArray(body?.data) ? body.data : []
  const all = rows.map(entryOf)
  // Runs over all types before the filter below, so a special type is remembered even if the list
  // leaves it out.
  all.forEach(type => remember[type.name]?.(type))
  const articles = all.filter(({ name, isShop }) => isShop !== 1 && !store.sidebar.filterTypeNameList.includes(name))
  // An empty result, as after a refused answer, is not written, so the list kept earlier survives.
  if (articles.length && keepList) setCommonCacheValue(cacheKey, JSON.stringify({ productTypeList: articles, getTime: new Date() }))
  return { articles, curProductTypeIndex: positionOf(articles, wantedId) }
}

type TypePage = Page<'dowithGetProductTypeList', ProductTypes>

/** A negative tag asks for the folded list; any other for the server's own body. */
export async function getProductTypeList(
  page: TypePage | Page<'dowithGetProductTypeList', Body> | null,
  wantedId: number,
  params: Extra,
  tag: number,
  keepList: boolean,
) {
  // Without status 1 the page gets the body unfolded, whatever the tag, along with the status and
  // message.
  const [body, status, message] = await answerOf(queryTypes, params, tag)
  const data = status === 1 && tag < 0 ? dowithCommonGetProductTypeList(body, wantedId, tag, keepList) : body
  callBack(page, 'dowithGetProductTypeList', data, status, message, tag)
}

/** The platform's own types: what was kept is shown at once while it is fresh, or while newer ones are on their way. */
export function getSysProductTypeList(page: TypePage, forceReload: boolean, wantedId: number, tag: number) {
  const ofPlatform = `&companyId=${store.sidebar.companyId}&typeId=1&sField=sort&sOrder=asc`
  const kept = forceReload ? null : parsed<{ productTypeList: ProductTypeEntry[]; getTime: string }>(getCommonCacheValue(cacheKey))
  const minutes = kept ? Math.floor((Date.now() - new Date(kept.getTime).getTime()) / 60000) : 0
  const isOld = store.sidebar.isOffLineCache && minutes > 60
  // With a filled cache, 5 minutes old is shown without a fetch, and 30 is fetched anew. At 90 it
  // depends on `isOffLineCache`: if on, the old list is shown and refreshed behind it; if off, the
  // page waits for the server.
  if (!kept?.productTypeList?.length || (minutes > 10 && !isOld)) return void getProductTypeList(page, wantedId, ofPlatform, tag, true)

  // The index is worked out again, because the cache holds the list but not which type was wanted.
  const curProductTypeIndex = wantedId > 0 ? positionOf(kept.productTypeList, wantedId) : -1
  callBack(page, 'dowithGetProductTypeList', { articles: kept.productTypeList, curProductTypeIndex }, 1, '', tag)
  // No page is passed, since it already has its list; this answer is for the next visit.
  if (isOld) void getProductTypeList(null, wantedId, `&show=0${ofPlatform}`, tag, true)
}
