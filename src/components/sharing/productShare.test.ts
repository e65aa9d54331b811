/*
 * Checks what is passed on about a product: its link, the notice shown first and the card for
 * customer service. `productOf` supplies a plain product, and each case changes only the fields
 * that matter to it.
 */
import { expect, test } from 'vitest'
import { store } from '@/core/store'
import type { GWProductRow } from '@/services/groupbuy/gwProductRow'
import { chatCardOf, noticeTypeOf, shareOf } from './productShare'

const productOf = (fields: Partial<GWProductRow> = {}) =>
  ({
    gid: 12,
    sid: 35,
    mbfg: 0,
    mbId: 0,
    cnt: 0,
    type: 0,
    write_off_type: 0,
    productName: '桂花糕',
    spellGroupPrice: 9.9,
    totalNum: 10,
    periods: 4,
    recommend: 0,
    listAlertStr: '抽红包',
    photos: ['https://a.b/1.jpg'],
    ...fields,
  }) as GWProductRow

// The whole link is compared, so the order of the parameters counts too. A user id of 0 adds no
// `suid`, and `hgw=1` needs a `cnt` above 0.
test.each([
  ['a guest', {}, 0, '?mutag=10&gid=12'],
  ['a user, of a period with buyers', { cnt: 3 }, 45, '?mutag=10&gid=12&suid=45&hgw=1'],
  ["a user, of a commander's case", { mbfg: 1, mbId: 7, cnt: 3 }, 45, '?mutag=10&gid=12&suid=45&lp=2&sid=35&mbid=7&hgw=1'],
])('the link of %s', (_, fields, userId, query) => {
  expect(shareOf(productOf(fields), userId)).toEqual({
    title: store.sidebar.sysAppName,
    desc: '优惠价:￥9.9',
    linkurl: `${store.sidebar.Url}#/${query}`,
    img: 'https://a.b/1.jpg',
  })
})

// The first row would also fit the case rule, which gives 20, but the write-off type is checked
// before it. Type 12 has no entry of its own and gets the default.
test.each([
  [{ write_off_type: 1, type: 5 }, true, 23],
  [{ type: 5 }, true, 20],
  [{ type: 5 }, false, 14],
  [{ type: 6 }, false, 13],
  [{ type: 7 }, false, 13],
  [{ type: 12 }, false, 12],
])('before %o is passed on (as a case: %s), notice %i shows', (fields, isCase, notice) =>
  expect(noticeTypeOf(productOf(fields), isCase)).toBe(notice),
)

test('the customer service sees the product and who asks', () => {
  store.sidebar.hand = 'h5'
  store.sidebar.userInfo = null
  expect(chatCardOf(productOf(), 0)).toMatchObject({
    title: '[来源于H5]桂花糕 9.9元',
    price: '9.9',
    other_title_one: '10人参与,第4期，团号:12',
  })
  // The sender's prefix comes from the store, so both fields are set again; `recommend` 5 drops
  // the period from the card.
  store.sidebar.hand = 'app'
  store.sidebar.userInfo = { id: 45, contact: '王芳', mobile: '13800138000' }
  expect(chatCardOf(productOf({ recommend: 5 }), 45)).toMatchObject({
    title: '[来源于App(王芳:45 电话:13800138000)]桂花糕 9.9元',
    other_title_one: '10人参与,团号:12',
  })
})
