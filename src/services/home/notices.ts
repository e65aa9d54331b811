import { clsCall, ownCall } from '@/core/answer'
import { ask } from '@/core/ask'
import { day, getDateTimeStr3 } from '@/core/dates'
import type { Outcome } from '@/core/outcome'
import { getSysImgUrl } from '@/core/pictures'
import { parsed, readCookie, removeCookie, writeCookie } from '@/core/storage'
import { store } from '@/core/store'
import { getDBColInt, getDBColStr } from '@/core/values'
import { type ListBody, listOf, type RawRow, rowsOf } from '../rows'

/** A banner and the placement that it belongs to (`urltype`). */
export interface BannerRow {
  id: number
  img: string
  url: string
  urltype: number
  urlStatus: number
  status: number
}

/** A notice that pops up on a page. `spellSetId` is a list of ids framed by commas, so that ",5," finds one. */
export interface SysPagePop {
  id: number
  companyId: number
  title: string
  content: string
  page: string
  photos: string
  spellSetId: string
  type: number
  range: number
  num: number
  sort: number
  invalid: number
}
declare module '@/core/store/types' {
  interface KeptRecords {
    banner: BannerRow
    pagePop: SysPagePop
  }
}

const minutesSince = (time: Date) => Math.floor((Date.now() - time.getTime()) / 60000)

// ---- Banners ----

export const queryGBannerList = clsCall('queryGBannerList', {
  cls: 'main_gbanner',
  action: 'gbannerList',
  label: '获取Banner列表',
  answer: ({ data }: { data: { dataList?: unknown } | null }) => listOf(data?.dataList),
})

const bannerOf = (row: RawRow): BannerRow => ({
  id: getDBColInt(row.id),
  img: getSysImgUrl(getDBColStr(row.img)),
  url: getDBColStr(row.url),
  urltype: getDBColInt(row.urltype),
  urlStatus: getDBColInt(row.urlStatus),
  status: getDBColInt(row.status),
})
const isShownBanner = (row: RawRow) => getDBColInt(row.status) !== -1 && [0, 1].includes(getDBColInt(row.apply))

/** Rows by placement, under the names that the store keeps them by. */
const grouped = <T>(rows: T[], nameOf: (row: T) => string) =>
  rows.reduce<Record<string, T[]>>((groups, row) => {
    ;(groups[nameOf(row)] ??= []).push(row)
    return groups
  }, {})

async function askForBanners(): Promise<Outcome<BannerRow[]>> {
  const { data, failure } = await ask(queryGBannerList, { apply: '0,1' })
  if (failure) return { failure }
  const rows = data.filter(isShownBanner).map(bannerOf)
  store.toggleBannerDataList(grouped(rows, ({ urltype }) => `BL${urltype}`))
  return { data: rows }
}
/** One answer holds the banners of all placements: a page that asks while it is on its way waits for the same. */
let asked: Promise<Outcome<BannerRow[]>> | undefined

/** The banners of one placement, from the last answer if that is not older than some minutes. */
export const getSysBannerList = ownCall(
  'getSysBannerList',
  async (placement: number, freshMinutes: number = 10): Promise<Outcome<BannerRow[]>> => {
    const kept = store.sidebar.bannerDataList
    const known = kept?.bannerDataList[`BL${placement}`]
    if (kept && known?.length && minutesSince(kept.getTime) < freshMinutes) return { data: known }

    asked ??= askForBanners().finally(() => (asked = undefined))
    const { data, failure } = await asked
    return failure ? { failure } : { data: data.filter(({ urltype }) => urltype === placement) }
  },
)
export const getSysBannerList2 = ownCall('getSysBannerList2', (placement: number) => ask(getSysBannerList, placement, 5))

// ---- Page pops ----

const queryPops = clsCall('queryPops', {
  cls: 'product_goodtype',
  action: 'QuerySpellPopup',
  label: '获取弹窗列表',
  paging: 'pSize',
  answer: (body: ListBody) => rowsOf(body).map(popOf),
})

function framedIds(text: string): string {
  if (!text) return ''
  const ids = text
    .split(',')
    .map(getDBColInt)
    .filter(id => id > 0)
  return `,${ids.length ? `${ids},` : ','}`
}

const popOf = (row: RawRow): SysPagePop => ({
  id: getDBColInt(row.id),
  companyId: getDBColInt(row.companyId),
  title: getDBColStr(row.title),
  content: getDBColStr(row.content),
  page: getDBColStr(row.page),
  photos: getSysImgUrl(getDBColStr(row.photos)),
  spellSetId: framedIds(getDBColStr(row.spellSetId)),
  type: getDBColInt(row.type),
  range: getDBColInt(row.range),
  num: getDBColInt(row.num),
  sort: getDBColInt(row.sort),
  invalid: getDBColInt(row.invalid),
})

/** The notices of some types, from the last ten minutes' answer unless a fresh one is forced. */
export const getSysPagePopList = ownCall(
  'getSysPagePopList',
  async (userId: number, types: number[], forceReload: boolean = false): Promise<Outcome<SysPagePop[]>> => {
    const wanted = (groups: Record<string, SysPagePop[]>) => types.flatMap(type => groups[`PL${type}`] ?? [])
    const kept = forceReload ? null : store.sidebar.popDataList
    const known = kept && minutesSince(kept.getTime) < 10 ? wanted(kept.popDataList) : []
    if (known.length) return { data: known }

    const ofUser = userId > 0 ? { uid: userId } : {}
    const { data, failure } = await ask(queryPops, { sField: 'sort', sOrder: 'asc', ...ofUser }, { size: 1_000_000, index: 1 })
    if (failure) return { failure }
    const groups = grouped(
      data.filter(({ invalid }) => invalid !== 1),
      ({ type }) => `PL${type}`,
    )
    store.togglePopDataList(groups)
    return { data: wanted(groups) }
  },
)

// ---- How often a pop may show ----

interface PopShowRecord {
  setDate?: string
  noShowAgain?: boolean
  nsCnt?: number
}

const today = () => getDateTimeStr3(new Date(), '-', 1)
const keep = (key: string, record: PopShowRecord) => writeCookie(key, JSON.stringify(record), 60)

/** Asks the record of a pop. One that can't be read is thrown away, and the pop shows as if it were new. */
function decided(key: string, decide: (record: PopShowRecord | null) => boolean): boolean {
  const text = readCookie(key)
  const record = parsed<PopShowRecord>(text)
  if (!text || record) return decide(record)
  removeCookie(key)
  return true
}
const shownOnceMore = (record: PopShowRecord | null) => (record?.nsCnt ?? 0) + 1

/** Until the user wants it no more. */
export const getIsShowCommonPopCacheKey0 = (key: string) =>
  decided(key, record => {
    if (record?.noShowAgain) return false
    keep(key, { setDate: today(), noShowAgain: false, nsCnt: shownOnceMore(record) })
    return true
  })

/** Once a week. */
export const getIsShowCommonPopCacheKey1 = (key: string) =>
  decided(key, record => {
    const last = new Date((record?.setDate ?? '').replaceAll('-', '/')).getTime()
    if (last + 7 * day > Date.now()) return false
    keep(key, { ...record, setDate: getDateTimeStr3(new Date(), '-', 0) })
    return true
  })

/** Three times, then once a day. */
export const getIsShowCommonPopCacheKey = (key: string) =>
  decided(key, record => {
    if (record?.noShowAgain && record.setDate === today()) return false
    const nsCnt = shownOnceMore(record)
    keep(key, { setDate: today(), nsCnt, noShowAgain: nsCnt >= 3 })
    return true
  })

/** Once a day; the caller says when it was shown. */
export const getIsDayShowCommonPopCacheKey = (key: string) => decided(key, record => record?.setDate !== today())

/** Both answer false, the pop's visibility from now on. */
export function setNeverShowCommonPopCacheKey(key: string): false {
  keep(key, { setDate: today(), noShowAgain: true, nsCnt: shownOnceMore(parsed<PopShowRecord>(readCookie(key))) })
  return false
}
export function setNeverDayShowCommonPopCacheKey(key: string): false {
  keep(key, { ...parsed<PopShowRecord>(readCookie(key)), setDate: today() })
  return false
}
