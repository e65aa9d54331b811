import { computed, markRaw, onActivated, reactive, shallowRef } from 'vue'
import { useVisit } from '@/components/frame/visit'
import type { Listed } from '@/components/lists/changes'
import { useKeptPage } from '@/components/lists/keptPage'
import { usePagedList } from '@/components/lists/pagedList'
import { type Selected, type SortOption, useSortAndSearch } from '@/components/lists/sortAndSearch'
import { ask, toastFailure } from '@/core/ask'
import { getAppShareData } from '@/core/entry'
import type { EntryParameters } from '@/core/urls'
import type { Outcome, WantedPage } from '@/core/outcome'
import type { Value } from '@/core/query'
import { readdress, router } from '@/core/router'
import { store } from '@/core/store'
import { decoded } from '@/core/urls'
import { getDBColInt } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import type { GWProductRow } from '@/services/groupbuy/gwProductRow'
import { isWithoutDraw, SoldAt } from '@/services/terms'
import { stillServes } from '@/services/system/keptLists'
import type { BannerRow } from '@/services/home/notices'
import type { ProductTypeEntry } from '@/services/groupbuy/productTypes'

type Filter = Readonly<Record<string, Value | undefined>>
interface Sort {
  sField: string
  sOrder: string
}

/** What tells one zone of draws from another. */
export interface ZoneRules {
  title: string
  /** The title while the user searches. */
  searchTitle: string
  /** The products that belong to the zone, whatever the user looks for. */
  filter: () => Filter
  /** The zone lists periods, past ones too, instead of products. */
  isOfPeriods?: boolean
  sorts: readonly SortOption[]
  /** The sort until the user chooses one. A chosen type has its own order, unless `sortsTypes` says otherwise. */
  usualSort?: Sort
  sortsTypes?: boolean
  types: () => Promise<Outcome<ProductTypeEntry[]>>
  /** The placement of the zone's banners. */
  banners?: number
  /** The banners are only looked at, and lead nowhere. */
  areBannersStill?: boolean
  /** Whether the banners stay when a type is chosen. Otherwise the pictures of the type replace them. */
  keepsBanners?: boolean
  /** The types have no pictures of their own. */
  isWithoutPictures?: boolean
  /** The first page is kept under this number, and shown at once on the next visit. */
  tag?: number
  listed?: Listed
  /** What stays when the user changes the keyword: the sort, the type. */
  keyword?: { sort?: boolean; type?: boolean }
  /** Leaving a search also leaves the type. */
  isLeftWhole?: boolean
}
export interface Looking {
  /** 0: products of all types. */
  typeId: number
  keyword: string
  sort?: Sort
}

/** What the link to a page says. */
export function entryParameters(): EntryParameters {
  let said: EntryParameters = {}
  getAppShareData({ dowithAppInit: (_, params) => void (said = params) })
  return said
}

/** The kept first page of the zone, unless it is older than ten minutes. */
function keptRows(tag: number | undefined): GWProductRow[] | undefined {
  const kept = store.sidebar.gwListPageData?.[`list-${tag}`]
  const rows = kept?.listPageData as GWProductRow[] | undefined
  return kept && rows && stillServes(rows, kept.getTime, 10, 2) ? rows : undefined
}

interface Options {
  said?: EntryParameters
  /** Adds details to the rows of an answer. */
  dress?(rows: GWProductRow[]): GWProductRow[] | Promise<GWProductRow[]>
  /** The products wait for their first `reload`. */
  isIdle?: boolean
  /** For pages that look for something other than products. */
  reload?(): unknown
}

/** The draws of a zone, as the user looks for them. */
export function useZone(rules: ZoneRules, { said = entryParameters(), dress = rows => rows, isIdle = false, reload }: Options = {}) {
  useKeptPage('spxiangq')
  const visit = useVisit()
  const wanted = reactive<Looking>({ typeId: getDBColInt(said.id), keyword: decoded(said.keyWord ?? '').trim(), sort: undefined })

  // ---- The products ----

  let known = isIdle || wanted.typeId || wanted.keyword ? undefined : keptRows(rules.tag)

  async function load(page: WantedPage): Promise<Outcome<GWProductRow[]>> {
    if (!known) return find(page)
    const rows = known
    known = undefined
    // What the user is looking at must not change under his finger. He sees new products on his next visit, or when he pulls the list down.
    void find(page)
    return { data: await dress(rows) }
  }
  async function find(page: WantedPage): Promise<Outcome<GWProductRow[]>> {
    const { typeId, keyword, sort } = wanted
    const isPlain = !typeId && !keyword && !sort
    const filter = {
      name: keyword || undefined,
      typeId: typeId || undefined,
      ...(sort ?? (typeId && !rules.sortsTypes ? {} : rules.usualSort)),
      ...rules.filter(),
    }
    const { data, failure } = await ask(AppCommon.getGWProductList, rules.isOfPeriods ?? false, filter, page)
    if (failure) return { failure }
    if (rules.tag && isPlain && page.index === 1) store.toggleGWListPageData({ tag: rules.tag, value: data })
    return { data: await dress(data) }
  }
  /** Without a draw, take-away is ordered from the menu of its shop. */
  const isInMenu = ({ takeOut, type }: GWProductRow) => takeOut === SoldAt.takeaway && isWithoutDraw(type)
  const products = usePagedList(load, {
    // Draws of one product for two people and for five are two offers.
    key: 'sid',
    areUnique: true,
    idle: true,
    listed: rules.listed,
    read: (rows: GWProductRow[]) => ({ rows: rows.filter(row => !isInMenu(row)), given: rows.length }),
  })

  if (!isIdle) void products.refresh()

  // ---- What stands above them ----

  const types = shallowRef<ProductTypeEntry[]>()
  async function getTypes() {
    const { data, failure } = await visit.whileShown(rules.types())
    if (failure) toastFailure(failure, '获取商品分类列表失败！')
    types.value = data ?? []
  }
  void getTypes()

  const banners = shallowRef<BannerRow[] | undefined>(rules.banners ? undefined : [])
  async function getBanners(placement: number) {
    const { data, failure } = await visit.ask(AppCommon.getSysBannerList, placement)
    if (failure) toastFailure(failure, '获取Banner失败！')
    banners.value = (data ?? []).map(banner => (rules.areBannersStill ? { ...banner, url: '' } : banner))
  }
  if (rules.banners) void getBanners(rules.banners)

  const chosenType = computed(() => types.value?.find(({ id }) => id === wanted.typeId))
  const pictures = computed(() => (!rules.isWithoutPictures && chosenType.value?.adImgList) || [])
  const areBannersShown = computed(() => !wanted.typeId || (rules.keepsBanners ?? !pictures.value.length))
  const title = computed(() => (wanted.keyword ? rules.searchTitle : chosenType.value?.name || rules.title))

  // ---- What the user looks for: it stands in the address too, so that a reload finds the same ----

  const bar = useSortAndSearch(() => rules.sorts, search)
  function fillBar() {
    bar.setKeyword(wanted.keyword)
    if (!wanted.sort) bar.setDefaultOption('a')
  }
  onActivated(fillBar)

  function look(change: Partial<Looking>) {
    Object.assign(wanted, change)
    fillBar()
    const { typeId, keyword } = wanted
    void readdress({
      ...router.currentRoute.value.query,
      id: typeId || undefined,
      keyWord: keyword ? encodeURIComponent(keyword) : undefined,
    })
    if (reload) reload()
    else products.reload()
  }
  function search({ name, sField, sOrder }: Selected) {
    if (name !== undefined) return look({ keyword: name.trim(), sort: undefined })
    look({ sort: sField && sOrder ? { sField, sOrder } : undefined, ...(!rules.keyword?.sort && { keyword: '' }) })
  }
  /** A second tap on the chosen type shows all types again. */
  function chooseType(id: number) {
    look({ typeId: id === wanted.typeId ? 0 : id, ...(!rules.keyword?.type && { keyword: '' }) })
  }
  /** Answers whether there was a search to leave. */
  function leaveSearch(): boolean {
    if (!wanted.keyword) return false
    look({ keyword: '', sort: undefined, ...(rules.isLeftWhole && { typeId: 0 }) })
    return true
  }

  return reactive({
    rules,
    wanted,
    products,
    types,
    chosenType,
    title,
    pictures,
    banners,
    areBannersShown,
    bar: markRaw(bar),
    chooseType,
    leaveSearch,
  })
}
export type Zone = ReturnType<typeof useZone>
