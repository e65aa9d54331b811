import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { answerOf } from '@/core/answer'
import { store } from '@/core/store'
import { caseLimitFault, sameCaseFault } from './gwCases'
import { setGWPrizeResult } from './gwDraw'
import { getGWGiftData, giftInfoOf } from './gwGifts'
import { dowithCommonGetGWProductList } from './gwProductRow'
import { getCommonRelateGWProductList, getGWConditionInfo, getGWProductList } from './gwProducts'

beforeEach(() => {
  fakeServer.requests.length = 0
  store.sidebar.DataUrl = 'https://pics/lmv_upload'
})
const answers = (data: unknown) => (fakeServer.reply = () => ({ body: { rspCode: 0, data } }))

test('products are asked for by period or as they are sold now, and always come read', async () => {
  answers([{ productId: '7', spellprice: '9.90' }])
  const [rows, status, , tag, index] = await answerOf(getGWProductList, true, '&gid=3', 1, 20, 2)
  expect([rows?.[0].id, rows?.[0].spellGroupPrice, status, tag, index]).toEqual([7, 9.9, 1, 1, 2])
  await answerOf(getGWProductList, false, '', -1, 20, 1)
  expect(fakeServer.requests.map(({ address }) => address)).toEqual([
    expect.stringMatching(/^spell\/mall\?cls=product_goodtype&action=QuerySpellPeriods&.*&gid=3&pSize=20&pIndex=2&sign=/),
    expect.stringContaining('cls=product_custservice&action=QuerySpellfast&'),
  ])
})

test.each([
  ['yesterday', 1, 0, 0],
  ['two days ago', 2, 1, -1],
])('recommended products that were fetched %s', async (_, days, requests, toldTag) => {
  answers([])
  store.toggleRelateGWProductList(dowithCommonGetGWProductList({ rspCode: 0, data: [{ productId: 7 }] }))
  store.sidebar.relateGWProductList!.getTime = new Date(Date.now() - days * 86400000 - 3600000)
  const [, status, , tag] = await answerOf(getCommonRelateGWProductList, false, '&likeindex=1', -1, 10, 1)
  expect([fakeServer.requests.length, status, tag]).toEqual([requests, 1, toldTag])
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
  store.toggleRemainPayDays(4)
  answers(data)
  await answerOf(getGWConditionInfo, '&type=5', -1)
  expect(store.sidebar.remainPayDays).toBe(days)
})

test.each([
  ['a draw and its payment', 99, undefined, ['spellonopen', 'spellcancelorred'], [1, '']],
  ['a draw alone', 0, undefined, ['spellonopen'], [1, '']],
  ['a payment that is refused', 99, 'spellcancelorred', ['spellonopen', 'spellcancelorred'], [-1, '余额不足']],
  ['a draw that is refused', 99, 'spellonopen', ['spellonopen'], [-1, '余额不足']],
])('%s', async (_, tag, refused, actions, told) => {
  fakeServer.reply = address => ({
    body: refused && address.includes(`action=${refused}&`) ? { rspCode: -1, rspMsg: '余额不足' } : { rspCode: 0 },
  })
  const dowithSetGWPrizeResult = vi.fn()
  await setGWPrizeResult({ dowithSetGWPrizeResult }, '&userId=5&sid=9', tag)
  expect(dowithSetGWPrizeResult.mock.calls.map(([, ...answer]) => answer)).toEqual([[...told, tag]])
  expect(fakeServer.requests.map(({ address }) => /action=(\w+)/.exec(address)?.[1])).toEqual(actions)
  expect(fakeServer.requests.every(({ address }) => address.includes('&userId=5&sid=9'))).toBe(true)
})

const groupGift = { order_id: 'A', spell_gift_id: 4, fdepict: '酸梅汤', photos: 'a.png', cid_gift: 101, hx_status: '1', hx_day: 30 }
const productGift = { order_id: 'B', iszg: 1, spell_product_gift_id: '5', pdepict: '纸巾', pcid_gift: 102, hx_status: 0 }

test('the gifts of an answer in one record, and those of one order among them', async () => {
  answers([groupGift, productGift, { order_id: 'A', spell_gift_id: 6, invalid: '1', hx_status: 1 }])
  const [gifts] = await answerOf(getGWGiftData, 5, '&payNo=T1', 0)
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
  expect(giftInfoOf(gifts!.list.filter(gift => gift.order_id === 'A'))).toMatchObject({ gid: 4, hxStatus: 1, linkNoTag: 1 })
})

test('no gifts, asked for by nobody in particular', async () => {
  answers([])
  const [gifts] = await answerOf(getGWGiftData, 0, '&orderId=A', -1)
  expect(gifts).toMatchObject({ exist: false, hxStatus: 0, linkNoTag: -1, photoUrl: 'https://pics/lmv_upload/images/dnewsimg.png' })
  expect(fakeServer.requests[0].address).not.toContain('userId')
})

test('a commander has one open case of a product, and not more than his level allows', async () => {
  answers([{ productId: '7', gid: 3, companyId: '101', totalNum: '5', type: 1 }])
  const [cases] = await answerOf(getGWProductList, false, '&mbfg=1&mbId=5', 1, 100, 1)
  const product = { id: 7, companyId: 101, totalNum: 5, type: 1 }
  expect(sameCaseFault(cases!, product)).toBe('对不起，您当前团拼完后才能创建新团！')
  expect(sameCaseFault(cases!, { ...product, totalNum: 8 })).toBeUndefined()

  store.toggleGWHeadRankObj({ name: '金牌团长' })
  expect([caseLimitFault(cases!), caseLimitFault(cases!, 1), caseLimitFault([], 0)]).toEqual([
    undefined,
    '金牌团长最多可建1个团，已达上限！',
    undefined,
  ])
})
