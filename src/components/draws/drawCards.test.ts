/*
 * Checks what the card of an order in a draw says, from the raw row of the server to the finished
 * words. Each case passes through the same conversion as a real answer, so a change there can
 * break these texts as well as one in `drawStates`.
 */
import { expect, test } from 'vitest'
import { dowithCommonGetGWOrderList } from '@/services/groupbuy/gwOrderRow'
import { drawStates } from './drawCards'

/**
 * The defaults are a paid order in a drawn period whose result the buyer has seen; a case names
 * only what differs. The texts are joined by commas in the order shown, each with its money behind
 * it: 2 and 0.5 yuan give 抽得红包2.5.
 */
const statesOf = (row: Record<string, unknown>) =>
  drawStates(dowithCommonGetGWOrderList({ rspCode: 0, data: [{ ostatus: 1, pstatus: 2, checked: 1, cnt: 5, totalNum: 5, ...row }] })[0])
    .map(({ text, money }) => text + (money ?? ''))
    .join()

const atShop = { wxtype: 1, way: 71 }
/**
 * Still written off at the shop by `wxtype`, but `way` makes it brought. A table number outweighs
 * that, and the order then waits for the bill.
 */
const taken = { wxtype: 1, way: 72 }
/**
 * Counts as a deposit until `printed` is 5, and so long it hides what was won.
 */
const deposit = { type: 8, win: 1, earnestMark: 1 }

// The deadlines of 2020 are measured against the real clock and have passed whenever this runs.
// The first case wins and has money, yet reads only as paid back, because the refund is asked
// about before anything else.
test.each<[string, Record<string, unknown>, string]>([
  ['paid back, whatever it had won', { type: 12, ostatus: 4, win: 1, redmoney: 5 }, '已退款'],

  ['at once: money, and goods at the shop', { type: 14, ...atShop, win: 1, cmoney: 2, redmoneysm: 0.5 }, '抽得红包2.5,待核销'],
  ['at once: paid with the bill of a table', { type: 15, ...atShop, win: 1, table_num: 'A1', ostatus: 2 }, '已结账'],
  ['at once: brought, never fetched', { type: 14, ...taken, win: 1 }, '待收货'],
  ['at once: brought to a table', { type: 14, ...taken, win: 1, table_num: 'A1' }, '待结账'],
  [
    'at once: not fetched in time',
    { type: 14, linkNo: 11, ...atShop, win: 1, owcnt: 1, write_off_day: 3, win_date: '2020-05-01 10:00:00' },
    '已失效',
  ],
  ['at once: coins, which are no money', { type: 14, mark: 3, redmoneysm: 5 }, '抽得购物币5枚'],
  ['at once: coins beside money', { type: 14, cmoney: 2, shoppingCoinMoney: 5 }, '抽得红包2,抽得购物币5枚'],
  ['at once: nothing yet', { type: 14, pstatus: 0 }, ''],

  ['not drawn', { type: 12, pstatus: 0, checked: 0 }, '待开奖'],
  ['drawn for itself while others still join', { type: 18, pstatus: 0, checked: 0, win_date: '2026-05-01 10:00:00' }, '待查看'],
  ['of a period without enough buyers', { type: 12, pstatus: 3 }, '已解散'],
  ['that has moved to the next period', { type: 12, pstatus: 3, flag: 2 }, '解散，已续期'],
  ['of a period that does not count', { type: 12, pstatus: 1 }, '已失效'],

  ['whose buyer has not been shown the result', { type: 12, checked: 0, win: 1, isrd: 3 }, '待查看'],
  ['money in place of the goods', { type: 8, redmoney: 3, redmoneysm: 1 }, '抽中红包4'],
  ['nothing', { type: 8 }, '开奖未中'],
  ['the big prize where all get the goods', { type: 12, ...atShop, win: 1, isrd: 3, redmoney: 88 }, '抽中大奖,待核销'],
  ['a small prize there', { type: 12, ...atShop, win: 1, redmoneysm: 1.5 }, '抽中红包1.5,待核销'],
  ['no prize there', { type: 13, ...atShop, win: 1 }, '正常购物,待核销'],
  ['the goods where only some get them', { type: 8, win: 1 }, '抽中大奖,待发货'],

  ['fetched', { type: 8, ...atShop, win: 1, ostatus: 2, hxstatus: 1 }, '抽中大奖,已核销'],
  ['done, and not handed over', { type: 8, ...atShop, win: 1, ostatus: 2 }, '抽中大奖,待核销'],
  ['not fetched in time', { type: 8, ...atShop, win: 1, write_off_day: 3, win_date: '2020-05-01 10:00:00' }, '抽中大奖,已失效'],
  ['brought, which is not for the list to follow', { type: 8, ...taken, win: 1 }, '抽中大奖'],
  ['on its way', { type: 8, win: 1, ostatus: 6 }, '抽中大奖,查看物流'],

  ['with the rest to pay', deposit, '已付定金,待付尾款'],
  ['with the rest paid', { ...deposit, printed: 5 }, '正常购物,待发货'],
  ['with the rest paid, and money', { ...deposit, printed: 5, redmoney: 2 }, '抽中红包2,待发货'],
])('an order in a draw: %s', (_, row, text) => expect(statesOf(row)).toBe(text))
