import type { lotterySeries } from '../data/lotteries'

/** Somebody's place in a period, and what it has brought him. */
export interface LotteryRecord {
  id: string
  activityId: number
  activityType: number
  name: string
  periods: number
  userId: number
  contact: string
  headerImg: string
  pcount: number
  rmoney: number
  rank: number
  win: 0 | 1
  /** Of the prize, as in `prizesOf`. */
  type?: number
  grade?: number
  addrId: number
  addr: string
  readStatus: 0 | 1
  crateDate: string
}
export type LotterySeries = (typeof lotterySeries)[number]

/** A period of a lottery. */
export interface Lottery {
  id: number
  series: LotterySeries
  name: string
  type: number
  periods: number
  day: number
  photos: string
  /** 1 running, 2 drawn. */
  status: number
  startDate: string
  records: LotteryRecord[]
}
