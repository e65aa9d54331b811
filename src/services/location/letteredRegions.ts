import { chineseToPinYin } from '../pinyin/pinyin'
import type { Region } from './regions'
import { regionTable } from './regionTable'

/** A region in a list that is ordered by letters. One that can't be spelled has no letter, and is still found. */
export interface RegionEntry extends Region {
  pyName: string
  /** With those above it, joined by commas. */
  fullName: string
  children?: readonly RegionEntry[]
}

const cityStates = ['110000', '120000', '310000', '500000']
const hongKong = '810000'
const macao = '820000'
const taiwan = '710000'

/** Cities without districts. What the table has below them are towns, whose numbers nobody else knows. */
const undivided = ['441900', '442000', '460400']
/** Zones for industry lie in districts that have a number of their own. */
const isZone = ({ code }: Region) => /^(?!71)\d{4}[79]\d$/.test(code)
/** Islands that are counties of Fujian, too. */
const alsoInFujian = ['710500', '712800']
/** A part of the university of Macao stands on an island of Zhuhai. */
const leased = { code: '440499', name: '香洲区(由澳门特别行政区实施管辖)' }

const partsOfMacao = ['澳门半岛', '氹仔岛', '路氹城', '路环岛']
const numbered = (names: readonly string[], first: number) => names.map((name, at) => ({ code: String(first + at), name }))

function childrenOf({ code, children = [] }: Region): readonly Region[] {
  const below = () => children.flatMap(({ children = [] }) => children)
  if (undivided.includes(code)) return []
  if (cityStates.includes(code)) return below()
  if (code === hongKong) {
    const names = below().map(({ name }) => name)
    return numbered(names, 810101)
  }
  if (code === macao) return numbered(partsOfMacao, 820101)
  if (code === taiwan) return children.filter(({ code }) => !alsoInFujian.includes(code))
  const own = children.filter(child => !isZone(child))
  return code === '440400' ? [...own, leased] : own
}

function lettered(region: Region, above = ''): RegionEntry {
  const { code, name } = region
  const pyName = chineseToPinYin(name)
  const fullName = above + name
  const children = childrenOf(region).map(child => lettered(child, `${fullName},`))
  return {
    code,
    name,
    pyName,
    letter: pyName.charAt(0).toUpperCase() || undefined,
    fullName,
    children: children.length ? children : undefined,
  }
}

/** All regions by their letters, as lists of banks know them: the districts of a city state lie right below it. */
export const proCityList = regionTable.map(province => lettered(province))
