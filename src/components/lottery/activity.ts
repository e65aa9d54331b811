import { day } from '@/core/dates'
import { findLast } from '@/core/lists'
import { sortGrade } from '@/core/values'
import type { LotteryPrizeRow, LotteryRecordRow } from '@/services/lottery/lottery'
import type { SpellUserSeqSummary } from '@/services/home/rankings'
import { LotteryPrize } from '@/services/terms'

/** By what a lottery ranks its users. */
interface ActivityKind {
  name: string
  shortName: string
  /** The field with the user's own rank. */
  rank?: 'winseq' | 'seq'
  /** The field with the ranking, as long as the lottery is running. */
  ranking?: 'spList' | 'countList'
}
const kinds: Record<number, ActivityKind> = {
  0: { name: '拼商品抽奖', shortName: '拼商品', rank: 'winseq', ranking: 'spList' },
  1: { name: '拼次数抽奖', shortName: '拼次数', rank: 'seq', ranking: 'countList' },
  // In a lottery by chance nobody has a rank.
  2: { name: '随机抽奖', shortName: '随机', ranking: 'countList' },
}
export const kindOf = (type: number): ActivityKind => kinds[type] ?? { name: '', shortName: '', rank: 'seq' }

/** 0 is the first prize. */
export const gradeText = (grade: number) => ['一等奖', '二等奖', '三等奖'][grade] ?? ''

export const prizeText = ({ type, productName, money, shopNum }: LotteryPrizeRow) =>
  ({ [LotteryPrize.goods]: productName, [LotteryPrize.money]: `${money}元现金`, [LotteryPrize.coins]: `${shopNum}枚购物币` })[type] ?? ''

/** How a prize is drawn. */
export const drawnAmong = ({ rankStart, rankEnd, num }: LotteryPrizeRow, type = 0) =>
  type === 2 ? `随机抽取${num}名用户` : `在${kindOf(type).shortName}排名${rankStart}-${rankEnd}中抽取${num}名用户`

// ---- While it is running ----

export function timeLeftText(seconds: number) {
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60]
  const two = (number: number) => String(number).padStart(2, '0')
  return `${Math.floor(hours / 24)}天${two(hours % 24)}时${minutes ? two(minutes) : 0}分`
}

/** The user's rank, 0 without one, and how many ranks he is short of the first prize. */
export function standingIn(type: number, rules: readonly LotteryPrizeRow[], own?: SpellUserSeqSummary) {
  const { rank: name } = kindOf(type)
  const rank = (name && own?.[name]) || 0
  const lastToWin = rules.find(({ grade }) => grade === 0)?.rankEnd ?? rank
  return { rank, gap: Math.max(0, rank - lastToWin) }
}

// ---- Once it is drawn ----

/** A prize with the rule it was drawn by, and who has won it. */
export interface LotteryPrizeTier extends LotteryPrizeRow {
  ruleItem?: LotteryPrizeRow
  winners: LotteryRecordRow[]
}
export function tiersOf(rows: readonly LotteryPrizeRow[], records: readonly LotteryRecordRow[]): LotteryPrizeTier[] {
  const tiers = rows
    .filter(({ type }) => type !== LotteryPrize.rule)
    .map(prize => ({
      ...prize,
      ruleItem: findLast(rows, ({ type, grade }) => type === LotteryPrize.rule && grade === prize.grade),
      winners: [] as LotteryRecordRow[],
    }))
  for (const record of records) tiers.find(({ type, grade }) => type === record.type && grade === record.grade)?.winners.push(record)
  for (const { winners } of tiers) winners.sort((a, b) => a.rank - b.rank)
  return tiers.sort(sortGrade)
}

// ---- Where a prize goes ----

/** What comes into the wallet needs no address. Nothing for goods. */
export const bookedPrize = ({ type }: Pick<LotteryRecordRow, 'type'>): string | undefined => ({ 2: '现金', 3: '购物币' })[type]

/** Stands in the place of the address id when the winner fetches his prize. */
export const fetched = -99
export const fetchedText = '自提（无需收货地址）'
export const hasAddress = ({ addrId }: Pick<LotteryRecordRow, 'addrId'>) => addrId > 0 || addrId === fetched

export const daysForAddress = 7
/** After these days the prize goes to the winner's default address. An address that he has given can still be changed. */
export const canGiveAddress = ({ crateDate }: Pick<LotteryRecordRow, 'crateDate'>, now = new Date()) =>
  now.getTime() < crateDate.getTime() + daysForAddress * day
