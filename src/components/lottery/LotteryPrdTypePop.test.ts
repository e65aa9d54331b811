/*
 * Drives the pop that asks for a lottery code, from typing to the call that closes it. A fake
 * server answers with the meetings that the code opens, and the mocked opener records the closing
 * tag and the entry handed on. The cases cover a right code, refused codes and a pop closed while
 * its check is still running. The fake server's reply is set before the code is submitted.
 */
import { createApp } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { encryptByMD5 } from '@/core/signing'
import { toast } from '@/core/toast'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import LotteryPrdTypePop from './LotteryPrdTypePop.vue'

vi.mock('@/core/toast')

const opener = { closeLotteryPrdTypePop: vi.fn() }
const button = (name: string) => [...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === name)!
let pop: InstanceType<typeof LotteryPrdTypePop>
beforeEach(() => {
  vi.clearAllMocks()
  // The content of the pop is looked up in the whole document, and earlier apps are not unmounted.
  // Their leftover buttons would be found first.
  document.body.replaceChildren()
  pop = createApp(LotteryPrdTypePop).mount(document.createElement('div')) as typeof pop
})

async function submit(code: string) {
  // The form may not be rendered yet when the pop has just been told to show.
  await waitFor(() => expect(button('提交')).toBeTruthy())
  const box = document.querySelector('input')!
  box.value = code
  box.dispatchEvent(new Event('input'))
  button('提交').click()
}
const meetings = [
  { id: 5, title: '年会' },
  { id: 7, title: '开业&庆典' },
]

test.each([
  ['of the meeting that was asked for', 7, { curProductTypeID: 7, curProductTypeName: encodeURIComponent('开业&庆典') }],
  ['of the first one where none was', 0, { curProductTypeID: 5, curProductTypeName: encodeURIComponent('年会') }],
])('a right code opens the lottery %s; the server only sees its digest', async (_, meeting, lottery) => {
  fakeServer.reply = () => ({ body: { rspCode: 0, data: { spellids: meetings } } })
  pop.showMeetComponentPop(opener, 1, meeting)
  await submit('a b')
  await waitFor(() => expect(opener.closeLotteryPrdTypePop).toHaveBeenCalled())
  // The code travels on in encoded form, so 'a b' becomes a%20b, and the meeting's title is
  // encoded likewise.
  const entry = { scanType: 1, qrCode: 'a%20b', qrCodeType: 1, lt: 1, ...lottery }
  expect(opener.closeLotteryPrdTypePop.mock.calls).toEqual([[2, entry]])
  const { address } = fakeServer.requests.at(-1)!
  expect(address).toContain(`lotteryCode_md5=${encryptByMD5('a b')}`)
  expect(address).not.toContain('a b')
})

test.each([
  ['is blank', ' ', [], '请输入邀请码'],
  ['is wrong', 'x', [], '对不起，抽奖码不正确！'],
  ['belongs to another meeting', 'x', meetings, '对不起，抽奖码不正确！'],
])('a code that %s leaves the pop open', async (_, code, spellids, told) => {
  fakeServer.reply = () => ({ body: { rspCode: 0, data: { spellids } } })
  // Meeting 9 is not among the meetings 5 and 7, so in the last row even a code that the server
  // knows is refused.
  pop.showMeetComponentPop(opener, 1, 9, '邀请码')
  await submit(code)
  await waitFor(() => expect(toast).toHaveBeenCalledWith(told))
  expect(opener.closeLotteryPrdTypePop).not.toHaveBeenCalled()
})

test('who closes the pop while the code is checked is not led on', async () => {
  let answer!: (reply: { body: unknown }) => void
  // Keeps the request open until the test calls answer, which leaves time to cancel in between.
  fakeServer.reply = () => new Promise(resolve => (answer = resolve))
  pop.showComponentPop(opener, 1, 3, '奶茶')
  await submit('x')
  await waitFor(() => expect(answer).toBeTruthy())
  // The code must not change between its check and the next page.
  expect(document.querySelector('input')!.readOnly).toBe(true)
  button('取消').click()
  answer({ body: { rspCode: 0, data: { spellids: [{}] } } })
  // A timer runs after the pending promise callbacks, so a late success would have reached the
  // opener by now.
  await new Promise(done => setTimeout(done))
  expect(opener.closeLotteryPrdTypePop.mock.calls.map(([tag]) => tag)).toEqual([0])
})
