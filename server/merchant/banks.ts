/*
 * Answers what application forms look up: places, banks, their branches and kinds of business.
 * Yinsheng is given the area codes of the data as they are, while WeChat gets numbers made from
 * positions in the lists, which are turned back into an area code before branches are looked for.
 * Both ways end in branchesIn, which makes the branches up from the districts instead of reading
 * them from a list.
 */
import { useCascaderAreaData } from '@vant/area-data'
import { banks, tradesFor } from '../data/banks'
import type { Operations } from '../operation'

// What the providers of payments know of places, banks and kinds of business.

type Place = ReturnType<typeof useCascaderAreaData>[number]
const provinces = useCascaderAreaData()

/** Chinese sorts by its sound: each letter has a first character. No word begins with I, U or V. */
const firsts = [...'阿八嚓哒妸发旮哈讥咔垃妈拏噢妑七呥仨他屲夕丫帀'].map((character, at) => ({
  character,
  letter: 'abcdefghjklmnopqrstwxyz'[at],
}))
const { compare } = new Intl.Collator('zh-Hans-CN-u-co-pinyin')
/**
 * The last first character that doesn't sort after the name decides: 福建省 lies between 发 and 旮, so
 * it gets f.
 */
const letterOf = (name: string) => firsts.findLast(({ character }) => compare(character, name) <= 0)?.letter ?? ''

const isCityState = ({ value }: Place) => ['110000', '120000', '310000', '500000'].includes(value)
/**
 * In the four city states the level between is skipped, so 朝阳区 stands right below 北京市.
 */
const below = (place: Place) => (isCityState(place) ? place.children?.flatMap(({ children = [] }) => children) : place.children) ?? []
interface Region {
  cityCode: string
  cityName: string
  level: number
  pinyin: string
  children: Region[]
}
const regionOf = (place: Place, level = 1): Region => ({
  cityCode: place.value,
  cityName: place.text,
  level,
  pinyin: letterOf(place.text),
  children: below(place).map(child => regionOf(child, level + 1)),
})
let regions: Region[] | undefined

/** A bank has a branch in each district of a city, or one in the district itself. */
function branchesIn(code = '', wanted: typeof banks) {
  const cities = provinces.flatMap(({ children = [] }) => children)
  // A district's code finds its city by the first four digits: 350203 leads to 350200.
  const city = cities.find(({ value }) => value === code || value.slice(0, 4) === code.slice(0, 4))
  if (!city) return []
  const districts = (city.children ?? []).filter(({ value }) => city.value === code || value === code)
  // For 思明区 with 350203 the code is the bank's own followed by 3502, 0203 and 0, and the name ends
  // in 思明支行.
  return wanted.flatMap(bank =>
    districts.map(({ value, text }) => ({
      code: `${bank.code}${value.slice(0, 4)}${value.slice(2)}0`,
      name: `${bank.name}${city.text}${text.replace(/[区县]$/, '')}支行`,
    })),
  )
}

// ---- WeChat numbers places and banks for itself ----

const provinceCode = (at: number) => String(11 + at)
/**
 * Both positions count from 0, so the first city of the first province is 1101. Another order of
 * provinces would change the codes.
 */
const cityCode = (at: number, city: number) => `${provinceCode(at)}${String(city + 1).padStart(2, '0')}`
/**
 * 中国工商银行 becomes 工商银行, while 中国银行 keeps its name, as exactly two characters have to stand between
 * 中国 and 银行.
 */
const bankRow = ({ name, code, needBankBranch }: (typeof banks)[number]) => ({
  bankAlias: name,
  accountBank: name.replace(/^中国(?=..银行)/, ''),
  bankAliasCode: `1000${code}`,
  needBankBranch,
})

export const bankOperations: Operations = {
  'POST wechat/tool/areas/provinces': {
    answer: () =>
      provinces.map(({ text }, at) => ({
        provinceName: text.replace(/(省|市|(壮族|回族|维吾尔)?自治区|特别行政区)$/, ''),
        provinceCode: provinceCode(at),
      })),
  },
  'POST wechat/tool/areas/provinces/:code/cities': {
    answer({ params: { code } }) {
      // An unknown code gives -1, and the list of cities is then empty.
      const at = provinces.findIndex((_, at) => provinceCode(at) === code)
      return (provinces[at]?.children ?? []).map(({ text }, city) => ({ cityName: text, cityCode: cityCode(at, city) }))
    },
  },
  'POST wechat/tool/corporateBanking': { answer: () => banks.filter(({ isForPersons }) => !isForPersons).map(bankRow) },
  'POST wechat/tool/personalBanking': { answer: () => banks.map(bankRow) },
  'POST wechat/tool/banksBranchesList': {
    answer({ body }) {
      const { bankAliasCode, cityCode: code } = body as Record<string, string>
      const city = provinces.flatMap(({ children = [] }, at) => children.filter((_, city) => cityCode(at, city) === code))[0]
      const wanted = banks.filter(bank => bankRow(bank).bankAliasCode === bankAliasCode)
      return branchesIn(city?.value, wanted).map(({ code, name }) => ({ bankBranchId: code, bankBranchName: name }))
    },
  },

  'GET ys/merchant/apply/mcc': { answer: ({ params }) => tradesFor(params.mccType) },
  'GET ys/merchant/apply/getAreaInfoList': { answer: () => (regions ??= provinces.map(place => regionOf(place))) },
  'GET ys/merchant/apply/getBankInfoList': {
    answer({ params: { provinceCode = '', cityCode = provinceCode, bankName = '' } }) {
      const found = branchesIn(cityCode, banks).filter(({ name }) => name.includes(bankName))
      return found.map(({ code, name }) => ({ bankCode: code, bankName: name }))
    },
  },
}
