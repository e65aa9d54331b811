import { askAhead } from '@/core/ahead'
import { clsQuery, type Extra, type Kind, signedAddress } from '@/core/query'
import { kept } from '@/core/storage'
import { type EntryParameters, getSysImgSrc, isPicture, parametersOf } from '@/core/urls'
import { getDBColInt, getDBColStr } from '@/core/values'
import { readEntry } from '@/pages/groupbuy/spxiangq/entry'
import { isPeriodNamed, isProductNamed, wanted } from '@/pages/groupbuy/spxiangq/periods'
import { allGoods, goodsWanted, shopWanted, typesWanted } from '@/pages/shops/lifeList/questions'
import { pictureRoot, settings } from '@/settings'

type Question = [kind: Kind, cls: string, action: string, parameters: Extra]
type Row = Record<string, unknown>

interface FirstPage {
  /** What the page asks first, just as it is sent. If the page asks something else after all, this answer isn't used. */
  asks(link: EntryParameters, userId: number): Question[]
  /** The question that needs the answer to the last of these. */
  goesOn?(link: EntryParameters, data: unknown): Question
  /** The pictures that the answer to the first question names, joined by commas. */
  pictures(data: unknown): unknown
}
const paged = (parameters: object, { size, index }: { size: number; index: number }) => ({ ...parameters, pSize: size, pIndex: index })
const firstOf = (data: unknown) => (data as Row[])[0]

/** The first pages, by the names that index.html gives them. */
const firstPages: Record<string, FirstPage> = {
  home: {
    asks: () => [['w', 'main_gbanner', 'gbannerList', { apply: '0,1' }]],
    pictures: data => (data as { dataList: Row[] }).dataList.find(({ urltype }) => Number(urltype) === 29)?.img,
  },
  product: {
    asks(link, curUserId) {
      const page = { ...readEntry(link), curUserId }
      const [cls, action] = isPeriodNamed(page) ? ['product_goodtype', 'QuerySpellPeriods'] : ['product_custservice', 'QuerySpellfast']
      return isProductNamed(page) ? [['m', cls, action, paged(wanted(page), { size: 3, index: 1 })]] : []
    },
    pictures: data => firstOf(data).photos,
  },
  shop: {
    asks({ id, pid, taw }, userId) {
      const shopId = getDBColInt(id)
      const takeOut = Number(getDBColInt(taw) === 1)
      // A scanned category has to be registered before the shop is asked, which the page does.
      if (!shopId || pid) return []
      return [
        ['m', 'product_shopapply', 'QueryCompany', paged(shopWanted(shopId, userId), { size: 1, index: 1 })],
        ['m', 'product_goodtype', 'QueryTypes', typesWanted(shopId, takeOut, userId)],
      ]
    },
    goesOn({ id, taw }, types) {
      const wanted = goodsWanted(getDBColInt(id), Number(getDBColInt(taw) === 1), types as { id: unknown }[])
      return ['m', 'product_custservice', 'QuerySpellfast', paged(wanted, allGoods)]
    },
    pictures: data => firstOf(data).companyPhotos || firstOf(data).photos,
  },
}

/** Asks in the name of the user who was logged in last. The frame in index.html then shows the picture that the page begins with. */
export async function askForFirstPage() {
  const page = firstPages[document.documentElement.dataset.first ?? '']
  if (!page) return
  const userId = getDBColInt(kept.userId.read())
  const token = userId > 0 && kept.userToken.read()
  const headers = { 'Request-Channel': 'APP', ...(token && { [token.tokenName]: token.tokenValue }) }
  const link = parametersOf(Object.fromEntries(new URLSearchParams(location.hash.split('?')[1])))
  const ask = ([kind, cls, action, parameters]: Question) =>
    askAhead({ method: 'POST', url: new URL(signedAddress(kind, clsQuery(cls, action), parameters), settings.serverRoot).href, headers })
  const answers = page.asks(link, userId).map(ask)
  const [answer] = answers
  if (page.goesOn)
    answers
      .at(-1)
      ?.then(({ data }) => ask(page.goesOn!(link, (data as { data: unknown }).data)))
      .catch(() => undefined)
  try {
    const { data } = (await answer).data as { data: unknown }
    const path = getDBColStr(page.pictures(data)).split(',').find(isPicture)
    if (path)
      document
        .querySelector('.awaited > i')!
        .append(Object.assign(new Image(), { fetchPriority: 'high', src: getSysImgSrc(pictureRoot, path) }))
  } catch {
    // The page will ask again by itself, and tell the user.
  }
}
