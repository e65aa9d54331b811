/*
 * Hands markup to `submitAlipayForm` and inspects the form that it builds and submits. A spy
 * stands in for the browser's `submit`, so the test page is never left.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { submitAlipayForm } from './alipay'

/**
 * Replaced on the prototype, because the code calls it from there and not through the form.
 */
const submit = vi.spyOn(HTMLFormElement.prototype, 'submit').mockImplementation(() => {})
afterEach(() => {
  submit.mockClear()
  document.body.replaceChildren()
})

test('of what Alipay sends the form alone is used, with its fields', () => {
  // A form that is already on the page, to show that the code doesn't submit the first one it
  // finds there.
  const search = document.body.appendChild(document.createElement('form'))
  const markup = `<script>document.title = 'taken'</script><img src=x onerror="document.title = 'taken'">
    <form name="punchout_form" method="post" action="https://openapi.alipay.example/gateway.do?charset=UTF-8" onsubmit="return false">
      <input type="hidden" name="biz_content" value="{&quot;out_trade_no&quot;:&quot;P1&quot;}"><input type="submit" name="submit" value="立即支付">
    </form><script>document.forms[0].submit()</script>`
  expect(submitAlipayForm(markup)).toBe('leaving')
  // The contexts hold the `this` of each call, here the submitted form.
  const [form] = submit.mock.contexts as HTMLFormElement[]
  expect(form).not.toBe(search)
  expect([form.method, form.action]).toEqual(['post', 'https://openapi.alipay.example/gateway.do?charset=UTF-8'])
  expect(form.outerHTML).not.toMatch(/script|onsubmit|onerror/)
  // The button's value is among the data only because its input was rebuilt as a hidden one;
  // `FormData` leaves submit buttons out.
  expect([...new FormData(form)]).toEqual([
    ['biz_content', '{"out_trade_no":"P1"}'],
    ['submit', '立即支付'],
  ])
  expect(document.title).not.toBe('taken')
})

// Either there is no form, or its action is missing or no web address.
test.each(['', '暂不支持', '<form action="javascript:alert(1)"></form>', '<form></form>'])('no payment leaves for "%s"', markup => {
  expect([submitAlipayForm(markup), submit.mock.calls.length]).toEqual(['absent', 0])
})
