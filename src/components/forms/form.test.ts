/*
 * Mounts a small two-field page around `useForm` and drives `form.send` against a mocked server
 * call. Before each test a new app is mounted, and its setup hands the form over through `form`;
 * `row`, `server` and `leave` are shared, so they are filled or reset around each test. The cases
 * follow one tap on the button: what each outcome tells the user, further taps while it is busy,
 * leaving before the answer, having no network, and being led to a faulty field.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick, reactive } from 'vue'
import type { Outcome } from '@/core/outcome'
import { notice } from '@/core/question'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { type Fault, useForm } from './form'
import FormField from './FormField.vue'

vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
vi.mock('@/core/question', () => ({ notice: vi.fn() }))

const row = reactive({ name: '', mobile: '' })
/**
 * Gives each kind of fault that `useForm` knows: a text about the whole form, an object naming one
 * field, or nothing. The reserved name is checked first, so it is reported even while `mobile` is
 * empty, which the last test relies on.
 */
function faultOf({ name, mobile }: typeof row): Fault<keyof typeof row> {
  if (name === '管理员') return '名称不可用'
  if (!name) return { name: '请输入姓名' }
  if (!mobile) return { mobile: '请输入电话' }
}

const server = vi.fn<() => Promise<Outcome<number> | undefined>>()
const leave = vi.fn()
let form: ReturnType<typeof useForm<number, keyof typeof row>>
let close: () => void
beforeEach(() => {
  Object.assign(row, { name: '王芳', mobile: '13800138000' })
  const field = (name: keyof typeof row, label: string) =>
    h(FormField, { label, fault: form.faults[name] }, () =>
      h('input', { onInput: (event: Event) => (row[name] = (event.target as HTMLInputElement).value) }),
    )
  // `useForm` has to run inside `setup`, because it registers `onDeactivated` and `onScopeDispose`
  // hooks with the current component.
  const setup = () => {
    form = useForm(() => faultOf(row), server, '保存失败！')
    return () => [field('name', '姓名'), field('mobile', '电话')]
  }
  const page = document.body.appendChild(document.createElement('div'))
  const app = createApp({ setup })
  app.mount(page)
  close = () => (app.unmount(), page.remove())
})
afterEach(() => {
  close()
  // Also drops answers queued with `mockResolvedValueOnce`, so that none is left over for the next
  // test.
  vi.resetAllMocks()
  store.sidebar.isOnLine = true
})

/**
 * The first argument of each call, all toasts before all notices, whatever their order in time.
 */
const told = () => [...vi.mocked(toast).mock.calls, ...vi.mocked(notice).mock.calls].map(([text]) => text)
const no = (refused: boolean, message = '', code = 0) => ({ failure: { refused, message, code } })

// Each row holds a title, the outcome of the server, the texts the user should see and the
// arguments of each call of `leave`: `[[7]]` is one call with 7.
test.each<[string, Outcome<number> | undefined, string[], number[][]]>([
  ['an agreement leads on', { data: 7 }, [], [[7]]],
  ['a refusal is told in the words of the server', no(true, '名称已被占用'), ['名称已被占用'], []],
  ['a refusal without words in our own', no(true), ['保存失败！'], []],
  ['an answer that was lost may have been a yes', no(false), [expect.stringContaining('可能已经成功')], []],
  ['who has been logged out knows why', no(false, '', 401), [], []],
  ['who thinks better of it is told nothing', undefined, [], []],
])('%s', async (_, outcome, words, led) => {
  server.mockResolvedValueOnce(outcome)
  await form.send(leave)
  expect([told(), leave.mock.calls, form.sending]).toEqual([words, led, false])
})

test('it is sent once, until all that follows is done', async () => {
  let answer!: (outcome: Outcome<number>) => void
  let finish!: () => void
  server.mockReturnValueOnce(new Promise(resolve => (answer = resolve)))
  const done = form.send(() => new Promise<void>(resolve => (finish = resolve)))
  // The first `send` runs as far as the server call before it gives way, so `sending` is already
  // true here and this tap returns at once.
  void form.send()
  answer({ data: 1 })
  // The answer reaches the callback only after some asynchronous steps. Once `finish` is set, the
  // server has answered but the callback is still pending, so the next tap tests that later
  // stretch.
  await vi.waitFor(() => expect(finish).toBeTruthy())
  void form.send()
  expect([server.mock.calls.length, form.sending]).toEqual([1, true])
  finish()
  await done
  expect(form.sending).toBe(false)
})

test.each([{ data: 1 }, no(true), no(false)])('%j leads nobody on who has left the page, and tells him nothing', async outcome => {
  server.mockResolvedValueOnce(outcome)
  const done = form.send(leave)
  // Unmounting disposes of the scope and raises `visit` from 0 to 1. `finish` had noted 0 before
  // it awaited the answer, so it returns without a word.
  close()
  await done
  expect([told(), leave.mock.calls]).toEqual([[], []])
})

test('without a network nothing is sent', async () => {
  store.sidebar.isOnLine = false
  await form.send()
  expect([server.mock.calls.length, told().length]).toEqual([0, 1])
})

test('the user is taken to the first fault with each tap, and it stands there until it is mended', async () => {
  const at = () => document.querySelector(`label[for="${document.activeElement!.id}"]`)?.textContent
  const beside = () => document.querySelector('[role=alert]')?.textContent
  Object.assign(row, { name: '', mobile: '' })
  for (let tap = 0; tap < 2; tap++) {
    await form.send()
    // `complain` sets `wrong` as its last step, so the page needs one more tick to show the fault
    // and move the focus.
    await nextTick()
    expect([at(), beside()]).toEqual(['姓名', '请输入姓名'])
    ;(document.activeElement as HTMLElement).blur()
  }
  // `mobile` is still empty, so the fault is now `{ mobile: … }`. As `wrong` is still `name`,
  // `faults` becomes empty: the next field's fault does not appear before another tap.
  row.name = '王芳'
  await nextTick()
  expect(beside()).toBeUndefined()
  row.name = '管理员'
  await form.send()
  expect([told(), server.mock.calls]).toEqual([['请输入姓名', '请输入姓名', '名称不可用'], []])
})
