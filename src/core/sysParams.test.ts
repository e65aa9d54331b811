/*
 * Feeds parameter rows into the store, first straight through `setSysInfo`, then through requests
 * to a faked server, and reads the sidebar fields they change. The tests share one module state,
 * so their order counts: once the loading test has made the parameters known, `loadGWGroup` asks
 * only for its own parameter.
 */
import { expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { store } from './store'
import { loadGWGroup, loadSysInfo, parametersKnown, setSysInfo } from './sysParams'

vi.mock('./toast')
const answer = (param: string, remarks: string) => ({ data: { rspCode: 0, data: [{ param, remarks }] } })

// Text without a number counts as 0, and JSON that is no array becomes an empty list.
test.each([
  ['curMapType', 'x', { curMapType: 0 }],
  ['loginTypeList', '{"wxLogin":1}', { isOpenWXLogin: true, isOpenPhoneLogin: false, isOpenQQLogin: false, isOpenIosLogin: false }],
  ['loginTypeList', '', { isOpenWXLogin: true }],
  ['h5PayTypeList', '[{"way":"wx"}]', { h5PTList: [{ way: 'wx' }] }],
  ['withdrawTypeList', '', { withdrawTypeList: [] }],
  ['payforTypeList', '{"way":"wx"}', { payforTypeList: [] }],
  ['h5AppUsers', ' 5,7 ', { h5AppUsers: '5,7' }],
  ['aliPayMode', '2', { aliPayMode: 2 }],
  ['isOpenH5WXBrowserCheck', '1', { isOpenH5WXBrowserCheck: true }],
])('the parameter %s %j', (param, remarks, fields) => {
  setSysInfo(answer(param, remarks))
  expect(store.sidebar).toMatchObject(fields)
})

test('they are asked for until the server has named them, and no more after that', async () => {
  const known = vi.fn()
  void parametersKnown.then(known)
  fakeServer.reply = () => new Error('lost')
  await loadSysInfo()
  fakeServer.reply = () => ({ body: { rspCode: 5 } })
  await loadSysInfo()
  expect(known).not.toHaveBeenCalled()
  fakeServer.reply = () => ({ body: answer('wxPayMode', '3').data })
  await Promise.all([loadSysInfo(), loadSysInfo()])
  await loadSysInfo()
  // Three requests: the lost one, the refused one, and one that the two simultaneous calls share.
  // The last call finds the parameters known and sends nothing.
  expect([store.sidebar.wxPayMode, known.mock.calls.length, fakeServer.requests.length]).toEqual([3, 1, 3])
})

// "开" is first stored as 0, then `loadGWGroup` sees no number in it and sets 1.
test.each([
  ['0', 0],
  ['1', 1],
  ['', 1],
  ['开', 1],
])('an iPhone that is told %j about the group buys has %i', async (remarks, isOpen) => {
  fakeServer.reply = () => ({ body: answer('isOpenGWGroup', remarks).data })
  await loadGWGroup()
  expect(store.sidebar.isOpenGWGroup).toBe(isOpen)
})
