/*
 * Drives the group buy's calls through `ask` against `fakeServer`, which records the requests and
 * answers with what a test has put into `reply`. A test sets the reply, asks, and then checks the
 * rows that were read, the addresses that were requested or what landed in the store. Requests,
 * reply and sidebar are shared between tests, and `beforeEach` here resets only the requests and
 * `DataUrl`, so a test has to set its reply before it asks.
 */
import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { ask } from '@/core/ask'
import { store } from '@/core/store'
import { caseLimitFault, closeGWMasterCase, openGWMasterCase, sameCaseFault } from '../commander/gwCases'
import { drawAndPay } from './gwDraw'
import { getGWGiftData, giftInfoOf } from './gwGifts'
import { dowithCommonGetGWProductList, type GWProductRow } from './gwProductRow'
import { getCommonRelateGWProductList, getGWConditionInfo, getGWProductList } from './gwProducts'

beforeEach(() => {
  fakeServer.requests.length = 0
  // Picture addresses start with this, and the gift tests compare them whole.
  store.sidebar.DataUrl = 'https://pics/lmv_upload'
})
/**
 * Gives the same successful body to whatever is asked, until the reply is set again.
 */
const answers = (data: unknown) => (fakeServer.reply = () => ({ body: { rspCode: 0, data } }))

test('products are asked for by period or as they are sold now, and always come read', async () => {
  answers([{ productId: '7', spellprice: '9.90' }])
  const { data } = await ask(getGWProductList, true, { gid: 3 }, { size: 20, index: 2 })
  expect([data?.[0].id, data?.[0].spellGroupPrice]).toEqual([7, 9.9])
  await ask(getGWProductList, false, {}, { size: 20, index: 1 })
  // The pattern fixes the order as well: the filter `gid`, then size and index, then the
  // signature.
  expect(fakeServer.requests.map(({ address }) => address)).toEqual([
    expect.stringMatching(/^spell\/mall\?cls=product_goodtype&action=QuerySpellPeriods&.*&gid=3&pSize=20&pIndex=2&sign=/),
    expect.stringContaining('cls=product_custservice&action=QuerySpellfast&'),
  ])
})

test.each([
  ['yesterday', 1, 0, 1],
  ['two days ago', 2, 1, 0],
])('recommended products that were fetched %s', async (_, days, requests, rows) => {
  // The server has no rows and the stored list has one, so the row count tells where the data came
  // from.
  answers([])
  store.toggleRelateGWProductList(dowithCommonGetGWProductList({ rspCode: 0, data: [{ productId: 7 }] }))
  // The extra hour moves the age past whole days: a list of 25 hours is still used, one of 49
  // hours is fetched again.
  store.sidebar.relateGWProductList!.getTime = new Date(Date.now() - days * 86400000 - 3600000)
  const { data } = await ask(getCommonRelateGWProductList, { likeindex: 1 }, { size: 10, index: 1 })
  expect([fakeServer.requests.length, data?.length]).toEqual([requests, rows])
})

test.each([
  [
    'the condition of its type',
    [
      { type: 3, num: 2 },
      { type: '5', num: '7' },
    ],
    7,
  ],
  ['no such condition', [{ type: 3, num: 2 }], 0],
  ['no conditions at all', null, 4],
])('the days for the rest of a deposit: %s', async (_, data, days) => {
  // Starting from 4 tells two cases apart: a list without the type writes 0, while `null` leaves
  // the 4 as it was.
  store.toggleRemainPayDays(4)
  answers(data)
  await ask(getGWConditionInfo, { type: 5 })
  expect(store.sidebar.remainPayDays).toBe(days)
})

test.each([
  ['a draw and its payment', undefined, ['spellonopen', 'spellcancelorred']],
  ['a payment that is refused', 'spellcancelorred', ['spellonopen', 'spellcancelorred']],
  ['a draw that is refused', 'spellonopen', ['spellonopen']],
])('%s', async (_, refused, actions) => {
  // Refuses just the action that the row names; the `&` makes the whole name match. With
  // `undefined` both requests succeed.
  fakeServer.reply = address => ({
    body: refused && address.includes(`action=${refused}&`) ? { rspCode: -1, rspMsg: '余额不足' } : { rspCode: 0 },
  })
  const { failure } = await ask(drawAndPay, { userId: 5, sid: 9 })
  expect(failure?.message).toBe(refused && '余额不足')
  // A refused draw must end the call before the payment, so only `spellonopen` goes out. A refused
  // payment comes after both were sent.
  expect(fakeServer.requests.map(({ address }) => /action=(\w+)/.exec(address)?.[1])).toEqual(actions)
  expect(fakeServer.requests.every(({ address }) => address.includes('&userId=5&sid=9'))).toBe(true)
})

/**
 * Without `iszg` a gift is read from `cid_gift`, `spell_gift_id` and `fdepict`; with 1, as below,
 * from the fields of a product's gift. Numbers come as text in places, to show that they are read.
 */
const groupGift = { order_id: 'A', spell_gift_id: 4, fdepict: '酸梅汤', photos: 'a.png', cid_gift: 101, hx_status: '1', hx_day: 30 }
const productGift = { order_id: 'B', iszg: 1, spell_product_gift_id: '5', pdepict: '纸巾', pcid_gift: 102, hx_status: 0 }

test('the gifts of an answer in one record, and those of one order among them', async () => {
  answers([groupGift, productGift, { order_id: 'A', spell_gift_id: 6, invalid: '1', hx_status: 1 }])
  const { data: gifts } = await ask(getGWGiftData, 5, { payNo: 'T1' })
  // The invalid third gift is dropped before the summing up, so there are 2. For each fact the
  // last gift that has one counts: number, name and shop come from B, the days and the picture
  // from A, as B has neither. One of 2 handed out leaves `hxStatus` at 0.
  expect(gifts).toMatchObject({
    exist: true,
    gid: 5,
    name: '纸巾',
    shopId: 102,
    hxDays: 30,
    photoUrl: 'https://pics/lmv_upload/a.png',
    allCnt: 2,
    hxCnt: 1,
    noCnt: 1,
    hxStatus: 0,
    linkNoTag: 2,
  })
  expect(gifts!.list[1]).toMatchObject({ fdepict: '纸巾', spell_gift_id: 5, photos: 'https://pics/lmv_upload/images/dnewsimg.png' })
  // Order A alone has its one gift handed out, hence 1. Had the invalid gift 6 stayed in the list,
  // `gid` would be 6.
  expect(giftInfoOf(gifts!.list.filter(gift => gift.order_id === 'A'))).toMatchObject({ gid: 4, hxStatus: 1, linkNoTag: 1 })
})

test('no gifts, asked for by nobody in particular', async () => {
  answers([])
  const { data: gifts } = await ask(getGWGiftData, 0, { orderId: 'A' })
  // An empty list must not count as handed out, although 0 of 0 are.
  expect(gifts).toMatchObject({ exist: false, hxStatus: 0, linkNoTag: -1, photoUrl: 'https://pics/lmv_upload/images/dnewsimg.png' })
  expect(fakeServer.requests[0].address).not.toContain('userId')
})

test('a case whose opening was not answered is found among those that are open', async () => {
  const row = { productId: '7', gid: 3, companyId: '101', totalNum: '5', type: 1, sid: 40 }
  const product = { id: 7, gid: 3, companyId: 101, totalNum: 5, type: 1 } as GWProductRow
  const open = async (rows: object[]) => {
    // Only the request that opens the case is lost; the list that is asked for afterwards still
    // answers.
    fakeServer.reply = address => (address.includes('spellPeriodsAdd') ? new Error('lost') : { body: { rspCode: 0, data: rows } })
    return ask(openGWMasterCase, 5, product)
  }
  expect((await open([row])).data).toEqual({ sid: 40 })
  // With no matching row the failure stands, since nothing shows that the case was opened.
  expect((await open([])).failure).toBeDefined()
})

test.each([
  ['is gone', [], true],
  ['is still there', [{ sid: 40, gstatus: 0 }], false],
])('a case whose end was not answered %s', async (_, rows, isDone) => {
  // The lost request says nothing about its outcome, so the list decides: without sid 40 the end
  // counts as done, with it the failure remains.
  fakeServer.reply = address => (address.includes('spellcancel') ? new Error('lost') : { body: { rspCode: 0, data: rows } })
  const { failure } = await ask(closeGWMasterCase, { sid: 40, mbId: 5 } as GWProductRow)
  expect(!failure).toBe(isDone)
})

test('a commander has one open case of a product, and not more than his level allows', async () => {
  answers([{ productId: '7', gid: 3, companyId: '101', totalNum: '5', type: 1 }])
  const { data: cases } = await ask(getGWProductList, false, { mbfg: 1, mbId: 5 }, { size: 100, index: 1 })
  const product = { id: 7, companyId: 101, totalNum: 5, type: 1 }
  expect(sameCaseFault(cases!, product)).toBe('对不起，您当前团拼完后才能创建新团！')
  // The size is part of what makes two cases the same: 8 differs from the open case of 5.
  expect(sameCaseFault(cases!, { ...product, totalNum: 8 })).toBeUndefined()
  // Without a level there is one case at a time.
  expect(sameCaseFault(cases!, { ...product, totalNum: 8 }, 0)).toBe('对不起，您当前团拼完后才能创建新团！')

  store.toggleGWHeadRankObj({ name: '金牌团长' })
  // One case is open: a limit of 2 leaves room, 1 is reached, and 0 brings no complaint. The
  // message takes its title from the store.
  expect([caseLimitFault(cases!, 2), caseLimitFault(cases!, 1), caseLimitFault(cases!, 0)]).toEqual([
    undefined,
    '金牌团长最多可建1个团，已达上限！',
    undefined,
  ])
})
