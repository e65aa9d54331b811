/*
 * Sends a router through small pages that call `useDraft`, and checks when a draft is found again,
 * when it is gone and from whom it is hidden. Each of these pages puts its draft into the shared
 * `draft` as it is set up, so `load` and `name` work on the one that was opened last. Every test
 * starts on the editor of record 7 in shop 101, with a loaded record. The table at the end tests
 * `laidOnBlank` without any page.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, defineComponent, h } from 'vue'
import { RouterView } from 'vue-router'
import { setStoreAccountInfo } from '@/core/accounts'
import { goback } from '@/core/navigation'
import { closePopThrough } from '@/core/pageHistory'
import { push, replace, router } from '@/core/router'
import { store } from '@/core/store'
import { laidOnBlank, useDraft } from './draft'

type Draft = ReturnType<typeof useDraft<'memberLevel'>>
let draft: Draft
/**
 * Without options a page fills in a part, and takes whatever draft the shop has. With an id it is
 * the page that saves, and takes only the draft of that record.
 */
const page = (options?: { id: number; isKept?: boolean; isPersonal?: boolean; isAlone?: boolean }) =>
  defineComponent(() => {
    draft = useDraft('memberLevel', options)
    return () => h('i')
  })
router.addRoute({ path: '/', component: { render: () => h('b') } })
router.addRoute({ path: '/editor', component: page({ id: 7 }) })
router.addRoute({ path: '/other', component: page({ id: 8 }) })
router.addRoute({ path: '/own', component: page({ id: 7, isKept: true, isPersonal: true }) })
router.addRoute({ path: '/alone', component: page({ id: 9, isAlone: true }) })
router.addRoute({ path: '/part', component: page() })
router.addRoute({ path: '/lastPart', component: page() })
router.addRoute({ path: '/denglu', component: { render: () => h('b') } })
createApp(() => h(RouterView))
  .use(router)
  .mount(document.createElement('div'))

const shop = (companyId: number) => setStoreAccountInfo({ id: 1, companyId } as never)
const load = () => void (draft.record.value = { info: { levelName: '银卡' }, stored: '' } as never)
const name = () => draft.record.value?.info.levelName
beforeEach(async () => {
  // Leaving a page can still write its draft, so this has to come before the storage is cleared.
  await router.replace('/')
  localStorage.clear()
  shop(101)
  await push('/editor')
  expect(name()).toBeUndefined()
  load()
})

test('pages that fill in a part work on the same record, and the editor has it when the user comes back', async () => {
  await push('/part')
  // The write after typing is delayed, but leaving the page writes at once, so the editor reads
  // the new name.
  draft.record.value!.info.levelName = '金卡'
  await goback()
  expect(name()).toBe('金卡')
})

test('it survives a login in between, and is nobody else’s', async () => {
  await replace('/denglu')
  // Record 8 looks into the same cell, where the owner is `101/7`, and takes nothing. As its own
  // record stays empty it writes nothing either, and the draft of 7 survives.
  await replace('/other')
  expect(name()).toBeUndefined()
  shop(102)
  await replace('/editor')
  expect(name()).toBeUndefined()
  shop(101)
  // The router does not go to the page it is already on, so a step aside is needed to have the
  // editor set up anew.
  await replace('/')
  await replace('/editor')
  expect(name()).toBe('银卡')
})

test('the back key that closes a pop leaves it alone', async () => {
  closePopThrough(() => true)
  // The leave guard runs and marks the draft as given up, but the page stays and is not disposed
  // of. The later `push` runs the guard again, which takes the mark back.
  router.go(-1)
  // `go` gives no promise to wait for.
  await new Promise(done => setTimeout(done, 50))
  closePopThrough(() => false)
  await push('/part')
  expect(name()).toBe('银卡')
})

test('who goes back without saving has given it up, and who has saved begins anew', async () => {
  await goback()
  await push('/editor')
  expect(name()).toBeUndefined()
  load()
  // From here on the page writes nothing more, so leaving it does not bring the draft back.
  draft.drop()
  await replace('/')
  await push('/editor')
  expect(name()).toBeUndefined()
})

test('who goes back after it was saved passes by all pages that had filled it in', async () => {
  await push('/part')
  await push('/lastPart')
  draft.drop()
  await push('/denglu')
  // This leads to `/lastPart`, which finds no draft and goes back by itself, and so does `/part`.
  // Each does it in a timeout, hence the waiting.
  await goback()
  await vi.waitFor(() => expect(router.currentRoute.value.path).toBe('/editor'))
})

test('a user’s own is kept when he goes back, and is found by no other user, whatever shop is logged in', async () => {
  store.sidebar.curUserId = 5
  await push('/own')
  expect(name()).toBeUndefined()
  load()
  await goback()
  // The holder is `user5` here, so the shop makes no difference.
  shop(102)
  await push('/own')
  expect(name()).toBe('银卡')
  await goback()
  store.sidebar.curUserId = 6
  await push('/own')
  expect(name()).toBeUndefined()
})

test('where one page fills in everything, only what was typed is kept', async () => {
  for (const typed of [undefined, '金卡']) {
    await push('/alone')
    load()
    // The text to compare with is taken when the record is replaced, not when a field in it
    // changes. So this counts as typed, while in the first round the draft is removed on leaving.
    if (typed) draft.record.value!.info.levelName = typed
    await replace('/denglu')
    await replace('/alone')
    expect(name()).toBe(typed)
  }
})

/**
 * A row that is a record only shows what rows are like, so without a kept list `rows` becomes
 * empty. The text in `pictures` is a real default and stays.
 */
const blank = { name: '', sort: 0, isOn: false, level: { text: '' }, rows: [{ id: '', price: 0 }], pictures: ['a.png'] }
// The text '12' becomes the number 12, but an id of 19 digits stays a text, since a number would
// lose its last digits.
test.each<[string, object, object]>([
  ['a new field has its blank value', { name: '金卡' }, { ...blank, name: '金卡', rows: [] }],
  ['so has one in a record and in each row', { level: {}, rows: [{ id: 'P-1' }] }, { ...blank, rows: [{ id: 'P-1', price: 0 }] }],
  [
    'what was something else is read as what it is now, if that can be',
    { name: 7, sort: '12', isOn: 'yes', level: '金卡', rows: '', pictures: {} },
    { ...blank, name: '7', sort: 12, rows: [] },
  ],
  ['what was left empty stays so', { level: null, sort: '', pictures: [] }, { ...blank, level: null, sort: '', rows: [], pictures: [] }],
  ['what is only there at times stays', { place: { lng: 1 } }, { ...blank, rows: [], place: { lng: 1 } }],
  ['an id stays as long as it is', { sort: '1790123456789012345' }, { ...blank, rows: [], sort: '1790123456789012345' }],
])('of a draft that is older than this release, %s', (_, kept, now) => expect(laidOnBlank(blank, kept)).toEqual(now))
