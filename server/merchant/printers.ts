/*
 * Lists a shop's printers, parted by type into lobby and kitchen, and notes which order was sent
 * to which printer.
 */
import { type Operations, refuse, shopAtCounter } from '../operation'
import { timeText } from '../time'

export const printerOperations: Operations = {
  'GET device/printer/printerList': {
    shop: 'companyId',
    answer({ shopId }, { printers }) {
      const own = printers.filter(({ companyId }) => companyId === shopId)
      return {
        lobby: own.filter(({ type }) => type > 0).map(({ id, name, type }) => ({ id, name, type })),
        kitchen: own.filter(({ type }) => !type).map(({ id, name }) => ({ id, name })),
      }
    },
  },
  'GET order/pointOrder': {
    role: 'personal',
    answer(asked, { printers, orders, printed }) {
      const { payNo = '', printerId } = asked.params
      const shopId = shopAtCounter(asked)
      // Ids arrive as text. A printer of another shop is refused just like an unknown one.
      const printer = printers.find(({ id, companyId }) => String(id) === printerId && companyId === shopId) ?? refuse('打印机不存在')
      if (!orders.some(order => order.payNo === payNo && order.companyId === shopId)) refuse('订单不存在')
      // The newest comes first, and a refused request leaves no entry.
      printed.unshift({ payNo, printer: printer.name, time: timeText(new Date()) })
    },
  },
}
