/*
 * Plays two taps on the submit button against scripted answers, to show when useSubmission sends
 * again. The looks are used up in order: nothing there, no answer, then the standing of the case.
 * Each case compares how often `send` ran, what the last toast said and what `then` was given.
 */
import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import type { Outcome } from '@/core/outcome'
import { toast } from '@/core/toast'
import { inSetup } from '@/testing/inSetup'
import { type Submitted, useSubmission } from './submission'

vi.mock('@/core/toast', () => ({ toast: vi.fn(), unsay: vi.fn() }))
vi.mock('@/core/question', () => ({ agreed: vi.fn(), notice: vi.fn() }))

/**
 * Unlike `refused`, this leaves open whether the request has arrived.
 */
const silence = { failure: { refused: false, message: '', code: 0 } }
const refused = { failure: { refused: true, message: '银行账号格式不正确', code: 0 } }
type Standing = { application: object | null; progress: string }
const nothing: Standing = { application: null, progress: '' }
const kept: Standing = { application: { id: 7 }, progress: '' }
const sent: Standing = { ...kept, progress: 'CHECKING' }
const elsewhere = '进件资料已在别处提交或审核，请返回后重新进入查看'

/** A merchant taps twice. The second look, after the first try, is lost. */
test.each<[string, Outcome<unknown>, Standing, string, number, string | undefined, boolean[]]>([
  ['what was refused and kept by the server is sent again', refused, kept, 'typed', 2, undefined, [false]],
  ['what has arrived without an answer is found, and not sent again', silence, sent, 'typed', 1, undefined, [true]],
  ['nor is it taken for what was typed since', silence, sent, 'typed anew', 1, elsewhere, []],
  ['what another phone has sent is left alone', refused, sent, 'typed', 1, elsewhere, []],
])('%s', async (_, first, now, typed, times, told, led) => {
  const record = ref<Submitted>({ application: { name: 'typed' }, stored: '' })
  const looks: Outcome<Standing>[] = [{ data: nothing }, silence, { data: now }]
  // The call under way is already counted, so the first one gets the answer of the case and later
  // ones succeed.
  const send = vi.fn(async (): Promise<Outcome<unknown>> => (send.mock.calls.length === 1 ? first : { data: 'ok' }))
  const then = vi.fn()
  const submission = inSetup(() => useSubmission({ record, drop: vi.fn() }))
  const submit = () =>
    submission.submit({
      async look() {
        // Three looks are all there are; a fourth would get undefined and fail the test at the
        // next line.
        const standing = looks.shift()!
        // The page goes on from what the server keeps to be corrected.
        if (standing.data === kept) record.value!.stored = JSON.stringify(kept.application)
        return standing
      },
      send,
      failed: '提交失败！',
      then,
    })

  await submit()
  expect(then).not.toHaveBeenCalled()
  // Forgets what the first try has said, so that `told` speaks of the second alone.
  vi.mocked(toast).mockClear()
  // The content decides, not the object: `typed` equals what was sent first, `typed anew` differs
  // from it.
  record.value!.application = { name: typed }
  await submit()
  expect([send.mock.calls.length, vi.mocked(toast).mock.lastCall?.[0]]).toEqual([times, told])
  // `then` gets true where the application was found on the server, false where it was sent just
  // now; an empty list means that it never ran.
  expect(then.mock.calls.map(([found]) => found as boolean)).toEqual(led)
})
