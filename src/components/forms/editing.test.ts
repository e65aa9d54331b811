/*
 * Edits records against a small server in memory, and checks that a save carries only the user's
 * own changes, that a lost answer is cleared up by reading again, and that a draft returns only
 * where it can be compared. `open` sets up the form and waits for the first read. After that a
 * test changes `server.kept` behind the page's back, or puts another `save` in place. A `pagehide`
 * event makes the form write its draft at once, for a second form to find.
 */
import { expect, test, vi } from 'vitest'
import type { Outcome } from '@/core/outcome'
import { askThrough } from '@/core/question'
import type { MemberLevel } from '@/services/member/member'
import { inSetup } from '@/testing/inSetup'
import { useEditing } from './editing'

// No test here leaves a page.
vi.mock('vue-router', async original => ({ ...(await original<object>()), onBeforeRouteLeave: () => undefined }))

/**
 * `staffCard` has to stay empty and must not come first: a test below cuts it out of a draft
 * together with the comma before it.
 */
const staff = {
  id: 7,
  companyId: 101,
  staffName: '陈阿杰',
  staffRankId: 1,
  staffSex: 0,
  staffPhone: '13800132046',
  staffIcon: '',
  staffCard: '',
}
/**
 * Not refused means that nobody knows whether it was saved, so the form looks at the server before
 * it reports a failure.
 */
const lost: Outcome<never> = { failure: { refused: false, message: '', code: 0 } }

/** The form of a server that keeps one person, or none yet. */
async function open(kept: (typeof staff)[]) {
  const server = { kept }
  const save = vi.fn(async (person: typeof staff): Promise<Outcome<unknown>> => {
    // A new person comes with id 0 and is listed with 7 from now on. By that the form can tell
    // that the lost request has arrived.
    server.kept = [{ ...person, id: 7 }]
    return { data: null }
  })
  const isNew = !kept.length
  const form = inSetup(() =>
    useEditing('staff', {
      id: isNew ? 0 : 7,
      blank: () => ({ ...staff, id: 0, staffName: '' }),
      // The copy keeps what is typed on the page from changing the server's record, and `staff`
      // with it.
      read: async () => ({ data: isNew ? { ...staff, id: 0 } : structuredClone(server.kept[0]) }),
      fault: () => undefined,
      save,
      added: isNew
        ? {
            name: person => person.staffPhone,
            all: async () => ({ data: server.kept.map(({ id, staffPhone }) => ({ id, name: staffPhone })) }),
          }
        : undefined,
      failed: '',
    }),
  )
  await vi.waitUntil(() => form.info.value)
  return { server, form, save }
}

test('an old page gives back nothing that was changed elsewhere, and saves what was changed here', async () => {
  const { server, form } = await open([staff])
  // The rank is 1 on the page and was 1 before, so the server's 3 stays. The card was empty and is
  // '440305' now, so the page's value goes in.
  server.kept = [{ ...staff, staffRankId: 3, staffName: '陈杰' }]
  form.info.value.staffCard = '440305'
  await form.save(() => undefined)
  expect(server.kept).toEqual([{ ...staff, staffRankId: 3, staffName: '陈杰', staffCard: '440305' }])
})

test('what was left unchanged is read anew, also where several pages fill it in', async () => {
  const open = (discount: number) =>
    inSetup(() =>
      useEditing('memberLevel', {
        id: 12,
        parts: { isFirst: false },
        // With `parts` even an untouched draft is written, as other pages need it. It must then be
        // dropped on opening because it equals its own `stored`, and so 7 is read and not 9.
        blank: () => ({ discount: 0 }) as MemberLevel,
        read: async () => ({ data: { discount } as MemberLevel }),
        fault: () => undefined,
        save: async () => lost,
        failed: '',
      }),
    )
  const earlier = open(9)
  await vi.waitUntil(() => earlier.info.value)
  window.dispatchEvent(new Event('pagehide'))
  const level = open(7)
  await vi.waitUntil(() => level.info.value)
  expect(level.info.value.discount).toBe(7)
})

test('a new record whose answer is lost is saved', async () => {
  const { form, save } = await open([])
  const store = save.getMockImplementation()!
  // The server has the record, but the page does not hear of it.
  save.mockImplementation(async person => (await store(person), lost))
  const then = vi.fn()
  await form.save(then)
  // The second number matters as much: the record was found in the list, and not sent again.
  expect([then.mock.calls.length, save.mock.calls.length]).toEqual([1, 1])
})

test('a change whose answer is lost is saved, too', async () => {
  const { form, save } = await open([staff])
  const store = save.getMockImplementation()!
  const then = vi.fn()
  form.info.value.staffName = '陈杰'
  // Nothing reaches the server this time. Reading again still gives the old name, so the save
  // counts as failed.
  save.mockImplementation(async () => lost)
  await form.save(then)
  expect(then).not.toHaveBeenCalled()
  // Now the record read again equals the one that was sent, and the lost answer is taken for a
  // success.
  save.mockImplementation(async person => (await store(person), lost))
  await form.save(then)
  expect(then).toHaveBeenCalledOnce()
})

test('only who would lose something is asked', async () => {
  const ask = vi.fn(async () => false)
  askThrough(ask)
  const { form } = await open([staff])
  expect(await form.mayLeave()).toBe(true)
  form.info.value.staffName = '阿杰'
  expect(await form.mayLeave()).toBe(false)
  // Changes are found by comparing texts, so typing the old name again leaves nothing to lose.
  form.info.value.staffName = staff.staffName
  expect(await form.mayLeave()).toBe(true)
  form.info.value.staffName = '阿杰'
  // With a callback the form stays open and takes the saved state as its new `stored`. Without one
  // it would drop the draft and go back.
  await form.save(() => undefined)
  expect(await form.mayLeave()).toBe(true)
  expect(ask).toHaveBeenCalledOnce()
})

test('what a draft has brought back was never saved', async () => {
  askThrough(async () => false)
  const { form } = await open([staff])
  form.info.value.staffName = '阿杰'
  window.dispatchEvent(new Event('pagehide'))
  const { form: later } = await open([staff])
  // The draft brings its old `stored` along, with the name 陈阿杰, so 阿杰 still counts as unsaved.
  expect([later.info.value.staffName, await later.mayLeave()]).toEqual(['阿杰', false])
})

test('what an older release did not know of a record can be saved, and is not taken for a change', async () => {
  askThrough(async () => false)
  const { form } = await open([staff])
  form.info.value.staffName = '阿杰'
  window.dispatchEvent(new Event('pagehide'))
  const [[key, text]] = Object.entries(localStorage).filter(([key]) => key.includes('Draft_staff_'))
  // `stored` is a JSON text within the JSON of the draft, so its quotes have a backslash before
  // them. The optional group matches the field in both places, and it is gone from `info` and
  // `stored` alike.
  localStorage.setItem(key, text.replaceAll(/,(\\?)"staffCard\1":\1"\1"/g, ''))
  const { server, form: later } = await open([{ ...staff, staffCard: '440305' }])
  expect(later.info.value).toEqual({ ...staff, staffName: '阿杰' })
  // The blank record has put an empty card into both `info` and `stored`. That is no change, so
  // the server's '440305' is kept and only the name is saved.
  await later.save(() => undefined)
  expect(server.kept).toEqual([{ ...staff, staffName: '阿杰', staffCard: '440305' }])
})

test('a draft that does not tell how the record was before is thrown away', async () => {
  const { form } = await open([staff])
  form.info.value.staffName = '阿杰'
  window.dispatchEvent(new Event('pagehide'))
  const [[key, text]] = Object.entries(localStorage).filter(([key]) => key.includes('Draft_staff_'))
  // Without `stored` there is nothing to compare with, so the typed name goes too, and the
  // server's record is shown.
  localStorage.setItem(key, text.replace('"stored"', '"before"'))
  const { form: later } = await open([staff])
  expect(later.info.value).toEqual(staff)
})
