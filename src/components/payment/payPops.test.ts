/*
 * Shows the payment popups and plays their user by pressing buttons found by label. The result is
 * read from the opener each popup was given: its progress fields and the calls to its finishing
 * function.
 */
import { expect, test, vi } from 'vitest'
import { waitFor } from '@/testing/waitFor'
import { payforWeitingPop, payModuleYSFPop } from './payPops'

/**
 * The popups load their components lazily, so the button may not exist yet: this waits for an
 * exact text match, then looks it up again to click it.
 */
const press = async (label: string) => {
  const wanted = () => [...document.querySelectorAll('button')].find(({ textContent }) => textContent === label)
  await waitFor(() => expect(wanted()).toBeTruthy())
  wanted()!.click()
}
const openerOf = () => ({ isDowithing: true, isPayTag: 1, dowithFinishPayforOrder: vi.fn() })

test('a payment in the mini program is over when its user says so, and has not begun where WeChat did not open', async () => {
  const opener = openerOf()
  void payModuleYSFPop.showComponentPop(opener, 5, '', 0.01, 'pages/pay?id=1')
  await press('确认支付')
  await waitFor(() => expect(document.body.textContent).toContain('调起失败！'))
  expect(opener.isDowithing).toBe(false)

  const openMiniProgram = vi.fn((_target: object, done: () => void) => done())
  Object.assign(window, { Wechat: { openMiniProgram } })
  // The popup is still open after the failed start, so the same button is pressed again, now with
  // a `Wechat` object that reports success at once.
  await press('确认支付')
  await press('支付完成')
  expect(openMiniProgram.mock.lastCall![0]).toMatchObject({ path: 'pages/pay?id=1' })
  expect(opener.dowithFinishPayforOrder).toHaveBeenCalledOnce()
})

test('who waits for a payment looks at the order, or gives it up', async () => {
  const opener = openerOf()
  void payforWeitingPop.showComponentPop(opener)
  await press('查看订单')
  expect([opener.isPayTag, opener.dowithFinishPayforOrder.mock.calls.length]).toEqual([1, 1])
  void payforWeitingPop.showComponentPop(opener)
  await press('支付已取消')
  // The opener is shared by both rounds, so the count staying at 1 proves that cancelling did not
  // finish the order.
  expect([opener.isPayTag, opener.dowithFinishPayforOrder.mock.calls.length]).toEqual([0, 1])
})
