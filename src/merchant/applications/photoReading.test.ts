/*
 * Runs usePhotoReading against a fake server whose two photos answer at different speeds, so that
 * answers can arrive in the wrong order. Each reading lives in an effect scope of its own, which
 * stands for an open form: stopping the scope closes it. The tests cover what a photo may
 * overwrite, which answer counts, and what is handed on to the next form.
 */
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { toast } from '@/core/toast'
import { fakeServer } from '@/testing/fakeServer'
import { usePhotoReading } from './photoReading'

vi.mock('@/core/toast', () => ({ toast: vi.fn() }))

const names: Record<string, string> = { old: '陈海生', new: '王芳' }
/** The old photo is answered last. */
fakeServer.reply = async address => {
  const photo = address.includes('old') ? 'old' : 'new'
  if (photo === 'old') await new Promise(done => setTimeout(done, 20))
  // The number is the photo's own name, so crpCertNo shows which photo filled it.
  return { body: { code: 0, data: { name: names[photo], idNumber: photo } } }
}
const fields = { crpNm: 'name', crpCertNo: 'idNumber' } as const

test('a new photo replaces what was typed, any other fills only what is empty', async () => {
  const form = { crpNm: '陈生', crpCertNo: '' }
  const reading = effectScope().run(usePhotoReading)!
  // Without `isNew`, and with nothing unread, the photo counts as an old one: the typed name isn't
  // even asked for, and so isn't marked as read.
  await reading.read('idCard', 'old', form, fields)
  expect(form).toEqual({ crpNm: '陈生', crpCertNo: 'old' })
  expect([reading.of('crpNm').class['was-read'], reading.of('crpCertNo').class['was-read']]).toEqual([false, true])
  await reading.read('idCard', 'new', form, fields, true)
  expect(form).toEqual({ crpNm: '王芳', crpCertNo: 'new' })
})

test.each([
  ['what a new photo does not tell is emptied, for it was told by the old one', false, ['', 'old']],
  ['unless it may have been typed', true, ['陈生', 'old']],
])('%s', async (_, keepsUntold, told) => {
  const form = { crpNm: '陈生', crpCertNo: '4403' }
  const reading = effectScope().run(() => usePhotoReading([], keepsUntold))!
  // The answer has no `address`, so crpNm is the untold field here, while crpCertNo is replaced
  // because the photo is new.
  await reading.read('idCard', 'old', form, { crpNm: 'address', crpCertNo: 'idNumber' }, true)
  expect(Object.values(form)).toEqual(told)
})

test('a photo replaces what stands there for want of something better, and fills what another one should have told', async () => {
  const form = { crpNm: '陈老板', crpPhone: '1', crpCertNo: '' }
  const reading = effectScope().run(usePhotoReading)!
  const others = { crpCertNo: 'idNumber', crpPhone: 'idNumber' } as const
  // The name is replaced because it is loose, though the photo isn't new. Of the others only the
  // empty crpCertNo is filled; crpPhone keeps its 1.
  await reading.read('idCard', 'old', form, { crpNm: 'name' }, undefined, { loose: ['crpNm'], others })
  expect(form).toEqual({ crpNm: '陈海生', crpPhone: '1', crpCertNo: 'old' })
})

test('the last photo counts, whichever answer comes last; a closed form is left alone', async () => {
  const form = { crpNm: '', crpCertNo: '' }
  const scope = effectScope()
  const reading = scope.run(usePhotoReading)!
  const first = reading.read('idCard', 'old', form, fields, true)
  // The fields are claimed before the request is awaited, so the form is already blocked here.
  expect(reading.isBusy && reading.of('crpNm').inert).toBe(true)
  // It claims the same fields and thereby ends the first reading, whose later answer finds its
  // claim gone and gives false.
  await reading.read('idCard', 'new', form, fields, true)
  expect(await first).toBe(false)
  expect([form.crpNm, reading.isBusy]).toEqual(['王芳', false])

  // Another kind of account, say, has another card.
  const unwanted = reading.read('idCard', 'old', form, fields, true)
  reading.forget()
  expect(await unwanted).toBe(false)
  expect([form.crpNm, reading.isBusy, reading.of('crpNm').class['was-read']]).toEqual(['王芳', false, false])

  const late = reading.read('idCard', 'old', form, fields, true)
  scope.stop()
  expect(await late).toBe(false)
  expect(form.crpNm).toBe('王芳')
  // Answers that came too late return before the failure message is reached.
  expect(toast).not.toHaveBeenCalled()
})

test('a new photo that nobody has waited for is read by the next form', async () => {
  const form = { crpNm: '王芳', crpCertNo: 'new' }
  const unread: string[] = []
  const scope = effectScope()
  // The read puts `old` on the shared list. Since the scope is stopped before the answer, nothing
  // takes it off again, and the next reading treats the photo as new: it replaces 王芳 and clears
  // the list.
  const late = scope.run(() => usePhotoReading(unread))!.read('idCard', 'old', form, fields, true)
  scope.stop()
  await late
  await effectScope()
    .run(() => usePhotoReading(unread))!
    .read('idCard', 'old', form, fields)
  expect([form.crpNm, unread]).toEqual(['陈海生', []])
})
