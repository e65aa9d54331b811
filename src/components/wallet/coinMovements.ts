import { getDateTimeStr3, getDBColDate } from '@/core/dates'
import { formatAmount } from '@/core/money'
import { store } from '@/core/store'
import { LedgerType } from '@/services/terms'
import type { CoinLedgerEntry } from '@/services/wallet/wallet'
import { signed } from './sums'

const person = (name: string, id: number) => `（${name}|${id}）`

/** A recharge as the user sees it: his own, given to a friend, or got from one. Nothing if he has no part in it. */
function sideOf({ userId, contact, headerImg, buserId, bcontact, bheaderImg }: CoinLedgerEntry, me: number) {
  if (userId === me && (!buserId || buserId === me)) return { side: 'own' as const, label: '自己充', picture: headerImg }
  if (userId === me) return { side: 'got' as const, label: `他人充${person(bcontact, buserId)}`, picture: bheaderImg }
  if (buserId === me) return { side: 'given' as const, label: `充他人${person(contact, userId)}`, picture: headerImg }
  return { side: undefined, label: '', picture: '' }
}

/** What a movement of shopping coins was to the user. */
export function coinMovementOf(entry: CoinLedgerEntry, me = store.sidebar.curUserId) {
  const { type, remark, headerImg, typeValue, createDate } = entry
  const [money, paid] = [entry.money, entry.bmoney].map(Math.abs)
  // What was paid back takes the coins along that it had brought. Those that somebody has paid for stay, whatever their sign.
  const isTaken = entry.money < 0 && (type === LedgerType.exchanged || (type === LedgerType.recharged && !paid && !entry.buserId))
  const labels: Record<number, string> = {
    [LedgerType.exchanged]: isTaken ? '兑换退回' : remark.includes('自动') ? '自动兑换' : '手动兑换',
    [LedgerType.paidWithCoins]: '购物币支付',
    [LedgerType.coinsPaidBack]: '购物币退款',
  }
  const { side, label, picture } =
    type === LedgerType.recharged
      ? sideOf(entry, me)
      : { side: undefined, label: labels[type] ?? '', picture: labels[type] ? headerImg : '' }
  return {
    id: entry.id,
    side,
    picture,
    paid: formatAmount(paid),
    title: label || typeValue,
    /** The server's own word for the movement, where the title is another one. */
    kind: label && typeValue,
    /** What the user has paid for a friend. */
    note: side === 'given' ? `已用${formatAmount(paid)}元` : '',
    amount: signed(type === LedgerType.paidWithCoins || isTaken ? -money : money),
    date: createDate && getDateTimeStr3(getDBColDate(createDate), '-', 101),
    /** The friend who would get the next recharge, if it was not for the user himself. */
    receiverId: side === 'given' ? entry.userId : undefined,
  }
}
export type CoinMovement = ReturnType<typeof coinMovementOf>

/** The kinds of movements that are shown. 52 are coins that were won; 1, 17 and 19 only occur in old entries. */
export const coinMovements = { type: '1,17,19,31,33,34,35,36,52', gtype: 1, status: 1 }
