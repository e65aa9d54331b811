import type { Page } from 'playwright-core'

/** Adds WeChat and Alipay to the phone. The user says who he is, and then takes the money or leaves it. WeChat tells the server. */
export const withWechat = (page: Page, taken: 'ok' | 'cancel' | 'wait' = 'ok', who = 'xiaolu') =>
  page.evaluate(
    ([taken, who]) => {
      const auth = (_scope: string, _state: string, done: (answer: { code: string }) => void) => done({ code: `${who}.${Date.now()}` })
      async function requestMerchantTransfer(transfer: object, done: (answer: object) => void) {
        if (taken === 'wait') return void Object.assign(window, { isWaiting: true })
        const body = JSON.stringify({ ...transfer, isTaken: taken === 'ok' })
        await fetch('/spell/app/pay/transferNotify', { method: 'POST', headers: { 'content-type': 'application/json' }, body })
        done({ err_msg: `requestMerchantTransfer:${taken}` })
      }
      const invoke = (_: string, transfer: object, done: (answer: object) => void) => requestMerchantTransfer(transfer, done)
      const Alipay = { auth: (_: string, done: (answer: { result: string }) => void) => done({ result: `user_id=2088-${who}` }) }
      Object.assign(window, { Alipay, Wechat: { auth }, WechatTransfer: { requestMerchantTransfer }, WeixinJSBridge: { invoke } })
    },
    [taken, who],
  )
