import { getDateTimeStr3, getDBColDate } from '@/core/dates'
import { accSub } from '@/core/money'
import { numToMoneyChinese } from '@/core/moneyWords'
import { replaceStrMiddleChar } from '@/core/text'
import type { WithdrawReceiptData } from '@/services/merchant/PlatformFinanceApi'

const steps: Record<string, string> = { CREATE: '申请提交', SUCCESS: '提现成功', FAIL: '提现失败', REFUND: '提现退票', CLOSE: '关单' }
const time = (text: string, layout: 102 | 106) => text && getDateTimeStr3(getDBColDate(text), '-', layout)

/** As it is written on a receipt of the bank. */
export function receiptRows(receipt: WithdrawReceiptData) {
  const { companyName, bankAccount, bankName, amount, serviceCharge, withdrawNo, outTradeNo, createDate, remark } = receipt
  const arrived = Number(accSub(amount, serviceCharge))
  const inWords = numToMoneyChinese(arrived).replace(/整?$/, '整')
  const told = receipt.steps.map(({ status, updateTime }) => (steps[status] ?? status) + (updateTime && `(${time(updateTime, 106)})`))
  return {
    account: [
      ['提现商户：', companyName],
      ['对公账号：', replaceStrMiddleChar(bankAccount, 4, 4, '*')],
      ['开户银行：', bankName],
      ['提现金额：', `￥${amount}`],
      ['手续费：', `￥${serviceCharge}`],
      ['出金金额：', `${inWords}(￥${arrived})`],
    ],
    way: [
      ['提现单号：', withdrawNo],
      ['平台号：', outTradeNo],
      ['提现时间：', time(createDate, 102)],
      ['备注：', remark],
      ['处理进度：', told.join('->')],
    ],
  }
}
