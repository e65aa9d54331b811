import { payRebates } from './commander/earnings'
import { closeCases, drawDue } from './groupbuy/periods'
import { drawLotteries } from './lottery/lotteries'
import { lookThrough } from './merchant/applications'
import { recordTransfers } from './merchant/withdrawals'
import { handOverUnasked } from './merchant/writeOff'
import { sendParcels } from './order/logistics'
import { closeRests, orderRests, removeExpired } from './order/orders'
import { bringOrders } from './order/riders'
import type { State } from './state'
import { exchangeLeft } from './wallet/coinExchange'
import { recordTaken } from './wallet/wallet'

/** What happens by itself. It is done before any answer, so nobody has to ask for it, and nobody sees it undone. */
export function doWhatIsDue(state: State) {
  removeExpired(state)
  drawDue(state)
  orderRests(state)
  sendParcels(state)
  bringOrders(state)
  handOverUnasked(state)
  closeRests(state)
  closeCases(state)
  payRebates(state)
  exchangeLeft(state)
  drawLotteries(state)
  recordTaken(state)
  lookThrough(state)
  recordTransfers(state)
}
