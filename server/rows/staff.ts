/** What somebody's rank lets him do behind the counter, beside looking and handing over. */
export type Right = 'refund' | 'manage'

export interface RankRow {
  id: number
  /** The platform's own are there for every shop. */
  companyId: number
  rankName: string
  sort: number
  rights: readonly Right[]
}

export interface StaffRow {
  id: number
  companyId: number
  staffName: string
  staffRankId: number
  /** 1: a woman. */
  staffSex: number
  staffPhone: string
  staffIcon: string
  staffCard: string
  /** 1: he has left. */
  invalid: number
}
