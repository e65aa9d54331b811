import { pinYinTable } from './table'

const readings = /* @__PURE__ */ new Map(
  /* @__PURE__ */ pinYinTable
    .trim()
    .split('\n')
    .map(line => line.split(' '))
    .flatMap(([syllable, characters]) => [...characters].map(character => [character, syllable] as const)),
)

const spelled = (text: string, letters?: number) =>
  text.replace(/[^A-Za-z0-9]/g, character => readings.get(character)?.slice(0, letters) ?? '')

/** "中国银行" is "zhongguoyinxing": each character has one reading, and what is none is left out. Large: for what is itself loaded on demand. */
export const chineseToPinYin = (text: string) => spelled(text)
/** The first letter of each: "zgyx". */
export const simplePinYin = (text: string) => spelled(text, 1)
