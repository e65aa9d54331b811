import { chineseToPinYin } from '../pinyin/pinyin'
import type { Region } from './regions'
import { regionTable } from './regionTable'

/** A province without cities, and one whose parts are no cities. */
const cityStates = ['110000', '120000', '310000', '500000', '810000', '820000']

/** For who has learnt the names of places by their letters. One that can't be spelled has none, and is still found. */
export const letterOf = (name: string) => chineseToPinYin(name).charAt(0).toUpperCase() || undefined

/** Cities without districts. What the table has below them are towns, whose numbers nobody else knows. */
const undivided = ['441900', '442000', '460400']

const lettered = ({ code, name, children }: Region): Region => ({
  code,
  name,
  letter: letterOf(name),
  children: undivided.includes(code) ? undefined : children?.map(lettered),
})

/** All regions by their letters, as lists of banks know them: the districts of a city state lie right below it. */
export const proCityList = regionTable.map(province => {
  const children = cityStates.includes(province.code) ? province.children?.flatMap(({ children = [] }) => children) : province.children
  return lettered({ ...province, children })
})
