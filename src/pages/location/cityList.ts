import { type CityRow, cityTable } from './cityTable'

interface CityLetterGroup {
  initial: string
  cityInfo: CityRow[]
}
/** What a search shows of a city. */
export type CitySearchEntry = Pick<CityRow, 'city' | 'code'>

export const getCityListSortedByInitialLetter = (): CityLetterGroup[] =>
  [...new Set(cityTable.map(({ initial }) => initial))].map(initial => ({
    initial,
    cityInfo: cityTable.filter(row => row.initial === initial),
  }))

const isChinese = (text: string) => /^[\u4e00-\u9fa5]+$/.test(text)

/** The cities whose name or pinyin begins with the text. */
export function associativeSearch(text: string): CitySearchEntry[] {
  const query = text.toLowerCase()
  const nameOf = ({ city, short }: CityRow) => (isChinese(query) ? city : short.toLowerCase())
  return query ? cityTable.filter(row => nameOf(row).startsWith(query)).map(({ city, code }) => ({ city, code })) : []
}
