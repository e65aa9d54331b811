import { store } from '@/core/store'
import { getDBColDecimal, getDBColInt } from '@/core/values'
import type { DrawResultRow } from '@/services/groupbuy/groupBuy'

type Row = Partial<DrawResultRow>

const yuan = (value: unknown) => getDBColDecimal(value, store.sidebar.limitQPDecCnt)
const piecesOf = ({ productName }: Row, count: number) => `“${productName}”${count}份`
const orNothing = ({ retmoney }: Row) => `未抽中大奖${yuan(retmoney) > 0 ? '已退款' : ''}`

const drawnAlways = (row: Row) => `抽中大奖${piecesOf(row, getDBColInt(row.anum))}`
const drawnAs = (prize: string) => (row: Row, won: number) => (won > 0 ? `抽中${prize}${piecesOf(row, won)}` : orNothing(row))
/** In these draws buyers who don't win have bought the goods all the same. */
function wonAndBought(row: Row, won: number) {
  const bought = getDBColInt(row.anum) - won
  return [won > 0 && `获得商品${piecesOf(row, won)}`, bought > 0 && `正常购物${piecesOf(row, bought)}`].filter(Boolean).join('，')
}

/** What the draw of a group buy brings, by its type. */
const outcomes: Record<number, (row: Row, won: number) => string> = {
  4: wonAndBought,
  6: wonAndBought,
  8: drawnAs('特价商品'),
  9: drawnAs('特价商品'),
  12: drawnAlways,
  13: drawnAlways,
}

function entryOf(row: Row): string {
  const outcome = (outcomes[getDBColInt(row.type)] ?? drawnAs('大奖'))(row, getDBColInt(row.owcnt))
  const big = yuan(row.bigred) > 0 ? `+大奖${yuan(row.bigred)}元` : ''
  const small = yuan(row.smallred) > 0 ? `+小奖${yuan(row.smallred)}元` : ''
  return `${row.gid}开奖，${row.contact}${outcome}${big}${small}`
}

/** The last draws in one line. */
export const tickerText = (rows: readonly Row[]) => rows.map(entryOf).join('；')
