import { fromOtherApp } from './otherApp'
import { isWebAddress } from './outside'
import type { PayOutcome } from './wechatPay'

/** Payments by Alipay: through its app SDK from the phone app, by a form that leads to its site everywhere else. */

interface AppSdk {
  auth(request: string, done: (answer: { result?: string }) => void, failed: (reason: { memo?: string } | undefined) => void): void
  pay(order: string, done: () => void, failed: (reason: { memo?: string; resultStatus?: string } | undefined) => void): void
}

/** Alipay's code for a user who has cancelled. */
const turnedBack = '6001'

export const payInAlipay = (order: string) =>
  new Promise<PayOutcome>(resolve => {
    const sdk = (window as { Alipay?: Partial<AppSdk> }).Alipay
    if (!sdk?.pay) return resolve('absent')
    const failed = ({ memo = '', resultStatus }: { memo?: string; resultStatus?: string } = {}) =>
      resolve(String(resultStatus) === turnedBack ? 'cancelled' : { failed: memo })
    sdk.pay(order, () => resolve('done'), failed)
  })

export const hasAlipayLogin = () => Boolean((window as { Alipay?: Partial<AppSdk> }).Alipay?.auth)

/** Asks Alipay who the user is, if he agrees. The server has signed the `request`. */
export const askAlipay = (request: string) =>
  fromOtherApp<{ userId: string } | 'absent' | { failed: string }>(
    resolve => {
      const sdk = (window as { Alipay?: Partial<AppSdk> }).Alipay
      if (!sdk?.auth) return resolve('absent')
      const answer = ({ result = '' }: { result?: string }) => {
        const userId = new URLSearchParams(result).get('user_id')
        resolve(userId ? { userId } : { failed: '' })
      }
      sdk.auth(request, answer, ({ memo = '' } = {}) => resolve({ failed: memo }))
    },
    { failed: '' },
  )

/**
 * Opens Alipay's site by the form that the server has got from there. Of that markup only the form and its fields are used: a script in
 * it would run with the rights of this page.
 */
export function submitAlipayForm(markup: string): 'leaving' | 'absent' {
  const given = new DOMParser().parseFromString(markup, 'text/html').querySelector('form')
  const address = given?.getAttribute('action') ?? ''
  if (!given || !isWebAddress(address)) return 'absent'

  const form = document.createElement('form')
  Object.assign(form, { id: 'alipay-wap', method: 'post', action: address, acceptCharset: given.acceptCharset, hidden: true })
  for (const { name, value } of given.querySelectorAll('input'))
    if (name) form.append(Object.assign(document.createElement('input'), { type: 'hidden', name, value }))
  document.body.append(form)
  // A field named "submit" would hide the form's own method.
  HTMLFormElement.prototype.submit.call(form)
  setTimeout(() => form.remove(), 1000)
  return 'leaving'
}
