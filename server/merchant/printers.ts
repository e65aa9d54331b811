import { type Operations, refuse, shopAtCounter } from '../operation'
import { timeText } from '../time'

export const printerOperations: Operations = {
  'GET device/printer/printerList': {
    shop: 'companyId',
    answer({ shopId }, { printers }) {
      const own = printers.filter(({ companyId }) => companyId === shopId)
      const rows = (isInFront: boolean) => own.filter(({ type }) => type > 0 === isInFront).map(({ companyId: _, ...row }) => row)
      return { lobby: rows(true), kitchen: rows(false) }
    },
  },
  'GET order/pointOrder': {
    role: 'personal',
    answer(asked, { printers, orders, printed }) {
      const { payNo = '', printerId } = asked.params
      const shopId = shopAtCounter(asked)
      const printer = printers.find(({ id, companyId }) => String(id) === printerId && companyId === shopId) ?? refuse('打印机不存在')
      if (!orders.some(order => order.payNo === payNo && order.companyId === shopId)) refuse('订单不存在')
      printed.unshift({ payNo, printer: printer.name, time: timeText(new Date()) })
    },
  },
}
