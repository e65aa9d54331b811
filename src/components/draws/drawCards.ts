import type { GWOrderRow } from '@/services/groupbuy/gwOrderRow'
import { statusAt } from '@/services/order/fetching'
import { GWPeriodStatus, isDrawStarted, isForAll, isInstant, OrderStatus, Way, WriteOffType } from '@/services/terms'

/** What has become of an order in a draw, in a few words each. `track` opens the way of its parcel. */
interface DrawState {
  text: string
  tone: 'won' | 'going' | 'plain' | 'past' | 'track'
  money?: number
}
const state = (text: string, tone: DrawState['tone'] = 'plain'): DrawState => ({ text, tone })

const { done, expired, paid, refunded, shipped } = OrderStatus
const { dissolved, invalid, open } = GWPeriodStatus

const hasResult = ({ pstatus, win_date }: GWOrderRow) => isDrawStarted(pstatus) || (pstatus === open && win_date !== null)
const isDeposit = ({ earnestMark, printed }: GWOrderRow) => earnestMark === 1 && printed !== 5

/** What the guest reads of goods that the shop hands over, by a code or with the bill of his table. */
const atShop = (ostatus: number, isHandedOver: boolean, { table_num }: GWOrderRow) => {
  if (ostatus === expired) return state('已失效', 'past')
  if (isHandedOver) return state(table_num ? '已结账' : '已核销', 'past')
  return state(table_num ? '待结账' : '待核销', 'going')
}
const isBrought = ({ way, table_num }: GWOrderRow) => way === Way.brought && !table_num

/** Money and coins that an order has won. `verb` is how the page says it. */
function amountsWon(verb: string, amount: number, { isInCoins, shoppingCoinMoney }: GWOrderRow): DrawState[] {
  const [money, coins] = isInCoins ? [0, shoppingCoinMoney || amount] : [amount, shoppingCoinMoney]
  return [
    ...(money > 0 ? [{ ...state(`${verb}红包`, 'won'), money }] : []),
    ...(coins > 0 ? [state(`${verb}购物币${coins}枚`, 'won')] : []),
  ]
}

function instantStates(order: GWOrderRow): DrawState[] {
  const { win, write_off_type, write_off_day: wxday, orderRedAmount } = order
  const ostatus = statusAt(new Date(), { ...order, wxday, update_date: null })
  const isFetched = write_off_type === WriteOffType.atShop && !isBrought(order)
  const arrival = ostatus === done ? state('已完成', 'past') : state('待收货', 'going')
  return [
    ...amountsWon('抽得', orderRedAmount, order),
    ...(win === 1 ? [isFetched ? atShop(ostatus, ostatus === done, order) : arrival] : []),
  ]
}

function resultsOf(order: GWOrderRow): DrawState[] {
  const { win, isrd, earnestMark, allRedCouponMoney } = order
  const amounts = amountsWon('抽中', allRedCouponMoney, order)
  if (win !== 1) return amounts.length ? amounts : [state('开奖未中', 'past')]
  if (isDeposit(order)) return [state('已付定金')]
  if (isForAll(order.type) ? isrd === 3 : earnestMark !== 1) return [state('抽中大奖', 'won')]
  return amounts.length ? amounts : [state('正常购物')]
}

function handOverOf(order: GWOrderRow): DrawState | undefined {
  const { ostatus, hxstatus, write_off_type } = order
  if (write_off_type === WriteOffType.atShop) {
    if (isBrought(order)) return
    return [expired, paid, done].includes(ostatus) ? atShop(ostatus, ostatus === done && hxstatus === 1, order) : undefined
  }
  const steps: Record<number, DrawState> = {
    [paid]: isDeposit(order) ? state('待付尾款', 'going') : state('待发货', 'going'),
    [shipped]: state('查看物流', 'track'),
    [done]: state('已完成', 'past'),
  }
  return steps[ostatus]
}

const undrawn: Record<number, DrawState> = { [open]: state('待开奖', 'going'), [invalid]: state('已失效', 'past') }

/** What the card of an order in a draw says. The result is not given away before its buyer has been shown it. */
export function drawStates(order: GWOrderRow): DrawState[] {
  const { ostatus, pstatus, flag, checked, win } = order
  if (ostatus === refunded) return [state('已退款', 'past')]
  if (isInstant(order.type)) return instantStates(order)
  if (pstatus === dissolved) return [state(flag === 2 ? '解散，已续期' : '已解散', 'past')]
  if (!hasResult(order)) return [undrawn[pstatus]].filter(Boolean)
  if (checked !== 1) return [state('待查看', 'going')]
  const handOver = win === 1 && handOverOf(order)
  return [...resultsOf(order), ...(handOver ? [handOver] : [])]
}
