/** What a shop calls those who work for it. It allows and forbids nothing: whoever has the login of the shop acts for it. */
export interface RankRow {
  id: number
  /** The platform's own are there for every shop. */
  companyId: number
  rankName: string
  sort: number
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
