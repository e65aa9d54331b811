/*
 * Checks the full spelling and the first letters of the same text together, including what is left
 * out and which reading a character gets.
 */
import { expect, test } from 'vitest'
import { chineseToPinYin, simplePinYin } from './pinyin'

test.each([
  ['中国银行', 'zhongguoyinxing', 'zgyx'],
  ['letters and digits stay where they are', 'A股2号', 'Agu2hao', 'Ag2h'],
  ['signs, blanks and rare characters are left out', '工商银行 (北京)、銀行😀', 'gongshangyinxingbeijingxing', 'gsyxbjx'],
  [
    'settled readings order the lists',
    '重庆长沙西藏内蒙古深圳佛山漯河',
    'zhongqingchangshaxicangnamenggushenchoufushanleihe',
    'zqcsxcnmgscfslh',
  ],
  ['ü is written v, but not before e', '绿略女虐', 'lvluenvnue', 'llnn'],
])('%s', (...row) => {
  // Counted from the end, because the first row has no title of its own.
  const [text, full, letters] = row.slice(-3)
  expect([chineseToPinYin(text), simplePinYin(text)]).toEqual([full, letters])
})
