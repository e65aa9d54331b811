// Writes the table by which the client spells names: `node scripts/pinyin.mjs`. Run it only to change a reading.
import { writeFileSync } from 'node:fs'
import { pinyin } from 'pinyin-pro'

/** Readings by which lists and servers have always been sorted, right or wrong: they must not change. */
const settled = { 重: 'zhong', 行: 'xing', 长: 'chang', 藏: 'cang', 内: 'na', 圳: 'chou', 佛: 'fu', 漯: 'lei', 率: 'lv', 略: 'lue' }
/** Characters that are read differently in names of places and banks. */
const inNames = { 都: 'du', 厦: 'xia', 枞: 'zong', 荥: 'xing' }

/** All characters of GB 2312, in its order. */
function* characters() {
  const decoder = new TextDecoder('gb2312')
  for (let row = 0xb0; row <= 0xf7; row++)
    for (let cell = 0xa1; cell <= 0xfe; cell++) {
      const character = decoder.decode(Uint8Array.of(row, cell))
      if (/^\p{Script=Han}$/u.test(character)) yield character
    }
}
const spelled = character => pinyin(character, { toneType: 'none', v: true }).replace(/^([ln])ve$/, '$1ue')

const table = {}
for (const character of characters()) (table[settled[character] ?? inNames[character] ?? spelled(character)] ??= []).push(character)
const lines = Object.entries(table)
  .sort(([one], [other]) => (one < other ? -1 : 1))
  .map(([syllable, characters]) => `${syllable} ${characters.join('')}`)

writeFileSync(
  'src/services/pinyin/table.ts',
  `// Made by scripts/pinyin.mjs.\n\n/** Each common character has one reading. */\nexport const pinYinTable = \`\n${lines.join('\n')}\n\`\n`,
)
