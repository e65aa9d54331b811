import { ask } from '@/core/ask'
import type { WantedPage } from '@/core/outcome'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import { LedgerStatus, LedgerType } from '@/services/terms'

/** What a commander gets for his cases, and everybody for the friends whom he has invited: a page with the sums, and one of all entries. */

export const commission = {
  title: '团长佣金',
  heading: '团长佣金明细',
  sums: [
    { label: '已发放佣金', field: 'tzhang1' },
    { label: '待发放佣金', field: 'tzhang2' },
  ],
  all: '/headCommissionDetail',
  empty: '暂无明细',
  failed: '获取返佣明细失败！',
  /** All commission, or that of one `status`: `done` already paid, `waiting` still to come. */
  load: (page: WantedPage, status?: number) =>
    ask(AppCommon.getGWHeadCommissionList, { userId: store.sidebar.curUserId, mbfg: 1, status }, page),
} as const

export const rebates = {
  title: '推广返佣',
  heading: '推广返佣明细',
  sums: [
    { label: '已发放返佣', field: 'tguan1', given: 'rcamt' },
    { label: '待发放返佣', field: 'tguan2', given: 'wrcamt' },
  ],
  keepsGiven: true,
  all: '/returnCommissionDetail',
  failed: '获取返佣明细失败！',
} as const
/** Other deployments book some rebates as 28. */
export const everyRebate = { type: [LedgerType.rebate, 28].join(), mstatus: [LedgerStatus.waiting, LedgerStatus.done].join() }
/** The rebates, together with the friends who have brought them. */
export const askForRebates = ({ size: pageSize, index: pageIndex }: WantedPage) =>
  ask(AppCommon.getTGCommissionInfo, { ...everyRebate, status: '2,3,4', pageSize, pageIndex }, { userId: store.sidebar.curUserId })
