import { BillType, givesMoneyBack, LedgerStatus, LedgerType } from '@/services/terms'
import type { SmallChangeEntry } from '@/services/wallet/wallet'

const status = [LedgerStatus.done, LedgerStatus.waiting].join()
const { paidBack, outsidePaidBack, coinsPaidBack } = BillType

/** Red packets won in draws, and what was paid back for draws: the sums with the newest entries, and a page of all. */
export const envelopes = {
  packets: {
    title: '红包',
    entries: { type: LedgerType.won, status },
    urltype: 36,
    selSTId: 3,
    size: 20,
    /** The fields of the sums in the summary, and their names in an address that hands them over. */
    sums: [
      { label: '待发放金额', field: 'red2', given: 'info3' },
      { label: '累计已获得', field: 'red1', given: 'info2' },
    ],
    all: '/groupredEnvelopeDetail',
  },
  refunds: {
    title: '抽奖退款',
    entries: { type: [paidBack, LedgerType.paidBack, coinsPaidBack, outsidePaidBack].join(), status },
    urltype: 31,
    selSTId: 2,
    size: 15,
    sums: [
      { label: '累计抽奖退款', field: 'retamt', given: 'all' },
      { label: '累计购物币退款', field: 'bi_ret', given: '' },
    ],
    all: '/groupredEnvelopetfDetail',
  },
} as const
export type EnvelopeKind = keyof typeof envelopes

/** The first numbers in a remark, as in 5-101,102. */
export function snlistOf(remark: string): string {
  const pieces = remark.split('-')[1]?.split(',') ?? []
  const shown = pieces.filter(piece => piece.trim()).slice(0, 4)
  return shown.join() + (pieces.length > shown.length ? '...' : '')
}

const states: Record<number, string> = {
  [LedgerStatus.done]: '可提现红包',
  101: '可提现红包',
  [LedgerStatus.waiting]: '待发放红包',
}
/** The name of what was paid back. */
function refundOf({ type, linkNo, ptype, typeValue }: SmallChangeEntry): string {
  if (type === paidBack || type === outsidePaidBack || type === coinsPaidBack) return typeValue
  if (linkNo === 0) return `直购${typeValue}`
  return (givesMoneyBack(ptype) ? '' : '抽红包') + typeValue
}

export const stateOf = (kind: EnvelopeKind, entry: SmallChangeEntry) => (kind === 'packets' ? states[entry.status] : refundOf(entry))
