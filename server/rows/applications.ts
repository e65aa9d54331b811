/** What somebody looks through before it goes on. */
export interface Application {
  /** When they are done with it. 0: nobody has it on his desk. */
  dueAt: number
}
/** Much shorter than in life: whoever tries it waits in front of his screen. */
export const stepTime = 15_000
export const onDesk = () => ({ dueAt: Date.now() + stepTime })

export type Fields = Record<string, string | number | null>

/** For a shop on the platform. Its id is the one that the shop will have. */
export interface EntryRow extends Application {
  id: number
  userId: number
  /** 0 looked through, 1 passed, 2 refused, for the reason in `remark`, 4 withdrawn. */
  state: number
  remark: string
  companyMsg: Fields
  companyMsgInfo: Fields
  /** Who will log in to its back office. */
  guser: Fields
}

/** For an account at a provider of payments. */
export interface AccountApplication extends Application {
  id: number
  companyId: number
  /** Names the contract in the link by which it is signed. */
  contract: string
}
export const wxSections = ['accountInfo', 'contactInfo', 'salesSceneInfo', 'businessLicenseInfo', 'idCardInfo', 'idDocInfo'] as const
export interface WxApplication extends AccountApplication {
  businessCode: string
  /** Empty until WeChat has taken it. */
  applymentState: '' | 'CHECKING' | 'REJECTED' | 'NEED_SIGN' | 'FINISH'
  /** What is wrong with which field. */
  errorMsg: { field: string; fieldName: string; rejectReason: string }[]
  /** As the merchant has sent it. */
  record: Partial<Record<(typeof wxSections)[number], Fields>> & { id?: string }
}
export interface YsApplication extends AccountApplication {
  /**
   * 0 with the platform, 2 with Yinsheng, 3 and 7 refused by them; 20 to be signed, 22 not signed, 31 signed, 33 not entered, 30 entered,
   * 41 done, 42 refused for good.
   */
  status: number
  rejectReasonQzv: string
  rejectReason: string
  applyInfo: Fields
  crpInfo: Fields
  busInfo: Fields
  stlInfo: Fields
  picInfo: Fields
}
