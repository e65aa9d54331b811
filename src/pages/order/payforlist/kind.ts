/*
 * Labels a wallet entry: linkNo 0 outranks ptype, and unlisted ptypes get 拼团.
 */
import type { SmallChangeEntry } from '@/services/wallet/wallet'

/**
 * An empty prefix differs from a missing one: ?? keeps '', so ptype 4 leaves typeValue unchanged.
 */
const kinds: Record<number, string> = { 4: '', 6: '', 16: '套餐', 17: '新直购' }

/** What was paid for, and how. */
export const kindOf = ({ linkNo, ptype, typeValue }: Pick<SmallChangeEntry, 'linkNo' | 'ptype' | 'typeValue'>) =>
  (linkNo === 0 ? '直购' : (kinds[ptype] ?? '拼团')) + typeValue
