/*
 * Sets products up through the merchant's services and checks what the server then shows, sells
 * and refuses. Before a test the state is made anew, with the merchant's phone at shop 101.
 * product puts a complete product together from the small builders, saved sends it and gives back
 * its id, and onMenu finds it as customers would, by the name in noodles. A test passes just the
 * parts it wants changed, so a refusal points to these.
 */
import { beforeEach, expect, test } from 'vitest'
import { ask } from '@/core/ask'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { confirm, placesOf } from '../groupbuy/periods'
import { createState } from '../history'
import type { State } from '../state'
import { orderFor } from '../testing/buying'
import { usePhone } from '../testing/phone'

const [merchant, buyer, companyId] = [1020017, 1028846, 101]
const shop = { companyId, takeOut: 0 }
const noodles = '现拉牛肉面'
let state: State
beforeEach(() => {
  state = createState()
  usePhone(state, merchant, companyId)
  store.toggleOnlyUSERId(buyer)
})

/** What the server has answered, which has to be a yes. */
async function done<Data>(asked: Promise<{ data?: Data; failure?: { message: string } }>): Promise<Data> {
  // The failure is checked before the data, so a test that breaks here shows the server's words.
  const { data, failure } = await asked
  expect(failure).toBeUndefined()
  return data!
}

/**
 * The defaults come first, so change wins. Of the kinds used here, 0 has a price and a stock, 1 is
 * a choice such as 辣度 and 2 an extra such as 加菜.
 */
const detail = (attributeOne: string, specType: number, change: Partial<MerchantApi.ProductDetail>) => ({
  ...MerchantApi.createPMSpecRow(companyId, '', '', specType, attributeOne, []),
  ...change,
})
/**
 * aprice is what a buyer in a group pays, and price lies 10 above it: 22.9 for the one makes 32.9
 * for the other.
 */
const spec = (name: string, aprice: number, stock: number) =>
  detail(name, 0, { stock, ckStock: 1, priceVo: { ...MerchantApi.createPMSpecPriceRow(companyId, ''), price: aprice + 10, aprice } })
const priced = MerchantApi.createPMSpecPriceRow(companyId, '')
const label = (lblName: string, lblPrice: number, lblSingle: number) => ({
  ...MerchantApi.createPMSpecLabelRow('', lblSingle, []),
  lblName,
  lblPrice,
})
const setup = (change: Partial<MerchantApi.SpellSetup>): MerchantApi.SpellSetup => ({
  ...MerchantApi.setupOf({ companyId, type: 12, writeOffType: 1, writeOffDay: 180, postponeDay: 30, maxPeriods: 10000 }),
  ...change,
})
/** Two take part: one wins 5 yuan, the other 2 shopping coins. */
const forTwo = setup({ totalNum: 2, lotteryNum: 1, successNum: 1, bigRedMoney: 5, smallType: 1, smallShoppingCoin: 2 })

/**
 * change is spread last and replaces whole lists: a test that gives a detailList keeps none of the
 * rows below. sort goes one above the highest in the shop's first class.
 */
async function product(change: Partial<MerchantApi.MerchantProduct> = {}): Promise<MerchantApi.MerchantProduct> {
  const [{ id: productTypeId }] = await done(ask(MerchantApi.getPMClassList, shop))
  return {
    ...MerchantApi.merchantProductOf({
      ...shop,
      productName: noodles,
      sort: 1 + (await done(ask(MerchantApi.getPMClassPrdMaxSort, { companyId, productTypeId }))),
    }),
    productTypeIdList: [productTypeId],
    detailList: [
      ...[spec('大碗', 28.5, 5), spec('小碗', 22.9, 1)],
      detail('辣度', 1, { labelVoList: [label('微辣', 0, 1), label('特辣', 0, 1)] }),
      detail('加菜', 2, { labelVoList: [label('卤蛋', 2.5, 0)] }),
    ],
    spellList: [forTwo],
    ...change,
  }
}
const saved = async (change?: Partial<MerchantApi.MerchantProduct>) => done(ask(MerchantApi.addPMProductInfo, await product(change)))
/** What the shop's page shows its customers. */
const menu = async () =>
  done(ask(AppCommon.getGWProductList, false, { ...shop, business: '0,1', pstatus: 0, display_switch: 0 }, { size: 1000, index: 1 }))
const onMenu = async () => (await menu()).filter(({ productName }) => productName === noodles)

test('what a merchant has set up is found, bought and won at once', async () => {
  await saved()
  const [found, ...others] = await onMenu()
  // 小碗 is the cheapest, so its 22.9 and 32.9 stand for the product. The 5 is the money that forTwo
  // gives the winner.
  expect([found, others]).toMatchObject([{ type: 12, spellGroupPrice: 22.9, price: 32.9, totalNum: 2, cnt: 0, allCouponMoney: 5 }, []])

  const user = state.users.find(({ id }) => id === buyer)!
  usePhone(state, buyer)
  // Both orders are drawn up while one 小碗 is left, before either is sent, so that the second runs
  // into the empty stock.
  const [one, two] = [1, 2].map(() => orderFor(found.gid, user, state))
  // The cheapest is chosen, of which there is one.
  expect(one.detail).toMatchObject([{ attributeOne: '小碗', son_attributeOne: '辣度', lblname: '微辣', amount: 22.9 }])
  await done(ask(AppCommon.addSMOrderInfo, [one]))
  expect((await ask(AppCommon.addSMOrderInfo, [two])).failure?.message).toBe('库存不足！')
  // An order drawn up after the sale goes by what is left, and fills the second of the two places.
  await done(ask(AppCommon.addSMOrderInfo, [orderFor(found.gid, user, state)]))

  const { sid } = found
  // With totalNum at 2 the draw is full, and confirming its places hands out the prizes: 5 to the
  // purse and 2 to the coins.
  for (const place of placesOf(sid, state)) confirm(place, state)
  const won = [state.purse, state.coins].map(ledger => ledger.filter(({ remark }) => remark === noodles).map(({ money }) => money))
  expect(won).toEqual([[5], [2]])
  expect(await onMenu()).toMatchObject([{ psid: sid, periods: 2, cnt: 0 }])
})

test('prices, specifications and the shelf change for customers as soon as they are saved', async () => {
  const id = await saved()
  const stored = async () => (await done(ask(MerchantApi.getSinglePMProduct, { id })))!
  const [large, small] = (await stored()).detailList
  // aprice lies in priceVo, so that is spread as well; a priceVo with aprice alone would lose its
  // other fields.
  await done(ask(MerchantApi.savePMSpecInfo, { ...large, priceVo: { ...large.priceVo!, aprice: 19 } }))
  await done(ask(MerchantApi.delPMSpecInfo, { id: small.id }))
  await done(ask(MerchantApi.savePMSpecList, [spec('中碗', 24, 9)], { productId: id }))
  expect((await stored()).detailList.map(row => row.attributeOne)).toEqual(expect.arrayContaining([large.attributeOne, '中碗']))
  // 小碗 is gone and 中碗 costs 24, which leaves the 19 of 大碗 as the lowest.
  expect(await onMenu()).toMatchObject([{ spellGroupPrice: 19 }])

  // A mark of 2 takes the draw off the menu: type 17, with no number of buyers to wait for.
  await done(ask(MerchantApi.updatePMProduct, { ...(await stored()), remark: '<p>现拉</p>', mark: 2 }))
  expect(await onMenu()).toMatchObject([{ type: 17, totalNum: 0, remark: '<p>现拉</p>' }])

  await done(ask(MerchantApi.udShelfPMProductInfo, { id, status: 1 }))
  expect(await onMenu()).toEqual([])
  const listed = (status: number) => done(ask(MerchantApi.getPMProductList, { ...shop, status, keyword: noodles }, { size: 20, index: 1 }))
  // Status 1 is off the shelf. dfSpecCnt counts 大碗 and 中碗, but not the rows for 辣度 and 加菜.
  expect([await listed(0), await listed(1)]).toMatchObject([[], [{ id, price: 19, dfSpecCnt: 2 }]])
})

test('a product that is moved is moved on the menu, and an order that has changed meanwhile is not overwritten', async () => {
  const names = async () => (await menu()).map(({ productName }) => productName)
  const rows = await done(ask(MerchantApi.getPMProductList, { ...shop, status: 0 }, { size: 20, index: 1 }))
  const [first, , third] = rows
  // list holds the sort numbers as the client last saw them. The first move changes them, so the
  // same list sent again no longer fits.
  const move = () =>
    ask(MerchantApi.sortPMProductInfo, { startId: third.id, endId: first.id, list: rows.slice(0, 3).map(({ id, sort }) => ({ id, sort })) })
  const before = await names()
  await done(move())
  expect(await names()).toEqual([before[2], before[0], before[1], ...before.slice(3)])
  expect((await move()).failure?.message).toBe('商品顺序已变动，请刷新后重试')
})

test('the last specification on sale is neither deleted nor taken off the shelf, and its price covers the coins that come with it', async () => {
  // The product comes with 20 coins, so a specification on sale may not cost less than 20.
  const id = await saved({ productAttribute: 1, actualAmount: 20 })
  const [large, small] = (await done(ask(MerchantApi.getSinglePMProduct, { id })))!.detailList
  const words = async (asked: Promise<{ failure?: { message: string } }>) => (await asked).failure?.message
  const cheaper = { ...large, priceVo: { ...large.priceVo!, aprice: 19 } }
  // 小碗 would go off sale and 大碗 down to 19 in one list. The 19 is refused, and the end of the test
  // shows 大碗 still at 28.5.
  expect(await words(ask(MerchantApi.savePMSpecList, [{ ...small, status: 1 }, cheaper]))).toBe('购物币数额不能超过售价')
  await done(ask(MerchantApi.savePMSpecInfo, { ...small, status: 1 }))
  const last = [ask(MerchantApi.delPMSpecInfo, { id: large.id }), ask(MerchantApi.savePMSpecInfo, { ...large, status: 1 })]
  for (const asked of last) expect(await words(asked)).toBe('商品至少要有一个在售规格')
  expect(await onMenu()).toMatchObject([{ spellGroupPrice: 28.5 }])
})

test.each<[string, Partial<MerchantApi.MerchantProduct>, string]>([
  ['a specification without a price', { detailList: [spec('大碗', 28, 5), spec('小碗', 0, 5)] }, '售价要求大于0'],
  ['a draw whose prizes are not for all who take part', { spellList: [forTwo, { ...forTwo, totalNum: 3 }] }, '抽奖人数错误'],
  ['a class of another shop', { productTypeIdList: [1] }, '商品分类不存在'],
])('%s is refused, and nothing is left of the product', async (_, change, words) => {
  // The draws of a product have periods, so both lists are counted: a refusal has to come before
  // either grows.
  const before = [state.products.length, state.periods.length]
  expect((await ask(MerchantApi.addPMProductInfo, await product(change))).failure?.message).toContain(words)
  expect([state.products.length, state.periods.length]).toEqual(before)
})

test('prices and stocks that can not be are refused', async () => {
  const noodlesFor = (change: Partial<MerchantApi.PriceVo>) => detail('大碗', 0, { priceVo: { ...priced, aprice: 28, ...change } })
  const cheaper = detail('加菜', 2, { labelVoList: [label('不要葱', -9, 0)] })
  // Some of these pass the neighbouring checks. In the draw 5 and -3 add up to the 2 of totalNum,
  // so only a look at the single numbers catches it; and 23 coins lie above the 22.9 of 小碗, though
  // not above the 28.5 of 大碗.
  const tried: [Partial<MerchantApi.MerchantProduct>, string][] = [
    [{ detailList: [noodlesFor({ aprice: -1 })] }, '“售价”有误'],
    [{ detailList: [noodlesFor({ aprice: 0.004 })] }, '“售价”有误'],
    [{ detailList: [noodlesFor({ price: '很贵' as never })] }, '“零售价”有误'],
    [{ detailList: [spec('大碗', 28, -1)] }, '“库存”有误'],
    [{ detailList: [spec('大碗', 28, 1e9)] }, '“库存”有误'],
    [{ detailList: [spec('大碗', 28, 5), cheaper] }, '“加价”有误'],
    [{ spellList: [{ ...forTwo, lotteryNum: 5, successNum: -3 }] }, '抽奖设置中的数值有误'],
    [{ detailList: [{ ...spec('大碗', 28, 5), status: 1 }] }, '至少要有一个在售规格'],
    [{ productAttribute: 1, actualAmount: 23 }, '购物币数额不能超过售价'],
  ]
  for (const [change, words] of tried)
    expect((await ask(MerchantApi.addPMProductInfo, await product(change))).failure?.message).toContain(words)
})

test('nobody changes what another shop sells', async () => {
  const id = await saved()
  const { detailList, spellList } = (await done(ask(MerchantApi.getSinglePMProduct, { id })))!
  usePhone(state, merchant, 102)
  // The requests name rows by id, and one claims companyId 102 for a draw of 101. The owner
  // therefore has to come from the stored row, not from what is sent.
  const tried = [
    ask(MerchantApi.getSinglePMProduct, { id }),
    ask(MerchantApi.delPMProductInfo, { id }),
    ask(MerchantApi.savePMSpecList, [spec('大碗', 1, 1)], { productId: id }),
    ask(MerchantApi.savePMSpecList, detailList),
    ask(MerchantApi.delPMSpecLabelInfo, { id: detailList[2].labelVoList[0].id }),
    ask(MerchantApi.savePMProductLottery, { ...spellList[0], companyId: 102 }),
    ask(MerchantApi.delGWBatch, [spellList[0].id]),
    ask(MerchantApi.udShelfPMClassList, { id: state.productTypes.find(type => type.companyId === companyId)!.id, status: 0 }),
    ask(MerchantApi.updateStoreProductType, [{ flag: 2, id: state.productTypes.find(type => type.companyId === companyId)!.id, sort: 9 }]),
  ]
  for (const { failure } of await Promise.all(tried)) expect(failure?.message).toBe('无权管理该店铺')
})

test('a stored grade is removed without touching the others, and a draw keeps at least two', async () => {
  const grade = (gradeValue: number, gradeNum: number, gradeRedPacket: number): MerchantApi.SpellGrade => ({
    id: 0,
    spellId: 0,
    invalid: 0,
    gradeValue,
    gradeNum,
    gradeRedPacket,
    gradeType: 1,
    productName: '',
    productPhotos: '',
  })
  // The numbers of winners add up to the draw: 1, 2 and 3 make 6. In floating point 0.29 times 100
  // is 28.999999999999996, so cutting off to whole cents instead of rounding would bring it back
  // as 0.28.
  const id = await saved({ spellList: [setup({ type: 18, spellGradeList: [grade(1, 1, 5), grade(2, 2, 1), grade(3, 3, 0.29)] })] })
  const stored = async () => (await done(ask(MerchantApi.getSinglePMProduct, { id })))!.spellList[0]
  const { spellGradeList, ...draw } = await stored()
  expect(draw.totalNum).toBe(6)

  const [first, second, third] = spellGradeList
  // invalid marks the grade to be removed, and the third moves up to value 2 to close the gap.
  // draw still says 6; the 4 that comes back is 1 and 3.
  const without = [first, { ...second, invalid: 1 }, { ...third, gradeValue: 2 }]
  await done(ask(MerchantApi.savePMProductLottery, { ...draw, spellGradeList: without }))
  expect(await stored()).toMatchObject({
    totalNum: 4,
    spellGradeList: [{ id: first.id }, { id: third.id, gradeValue: 2, gradeRedPacket: 0.29 }],
  })
  // The second is gone already, so this would leave a single grade.
  const alone = [first, { ...third, invalid: 1 }]
  expect((await ask(MerchantApi.savePMProductLottery, { ...draw, spellGradeList: alone })).failure?.message).toContain('至少设置两个')
})

test('products that are copied to another main type come into classes of the same name, there and on sale', async () => {
  const id = await saved()
  // The same id is sent twice but leads to one copy, as the lists below have just one row.
  await done(ask(MerchantApi.importPMProductList, [id, id], { companyId, startTakeOut: 0, endTakeOut: 1 }))
  const brought = { companyId, takeOut: 1 }
  const copies = await done(ask(MerchantApi.getPMProductList, { ...brought, status: 0, keyword: noodles }, { size: 20, index: 1 }))
  const [{ productTypeName }] = await done(ask(MerchantApi.getPMClassList, shop))
  expect(copies).toMatchObject([{ price: 22.9, productTypeNameList: [productTypeName] }])
  const served = await done(ask(AppCommon.getGWProductList, false, { ...brought, name: noodles }, { size: 20, index: 1 }))
  expect(served).toMatchObject([{ takeOut: 1, totalNum: 2 }])
})

test('a package holds the goods that were chosen for it, also while it is good for all', async () => {
  const markProductId = await saved({ mark: 1, spellList: [setup({ type: 16, totalNum: 1, comboNum: 3, scope: 1 })] })
  const { id: spellId } = (await done(ask(MerchantApi.getSinglePMProduct, { id: markProductId })))!.spellList[0]
  const wanted = { companyId, spellId, markProductId }
  const goods = () => done(ask(MerchantApi.getPMLDPProductList, wanted, { size: 20, index: 1 }))
  const { uncheckedList } = await goods()
  // The second argument marks the rows: 0 to add them, 1 to take them out again.
  const chosen = MerchantApi.preparePMLDPProductList(uncheckedList.slice(0, 2), 0, spellId, markProductId)
  const save = (lists: { saveList?: MerchantApi.Mark[]; updateList?: MerchantApi.Mark[] }) =>
    done(ask(MerchantApi.savePMLDPProductList, { ...wanted, scope: 1, ...lists }))
  await save({ saveList: chosen })
  // Scope 0 makes the package good for all goods; the list that was chosen has to survive that.
  await done(ask(MerchantApi.savePMLDPProductList, { ...wanted, scope: 0 }))
  const { checkedList } = await goods()
  expect(checkedList.map(({ productId }) => productId)).toEqual(chosen.map(({ productId }) => productId))
  await save({ updateList: MerchantApi.preparePMLDPProductList(checkedList.slice(0, 1), 1, spellId, markProductId) })
  expect((await goods()).checkedList).toMatchObject([{ productId: chosen[1].productId }])
  expect(await onMenu()).toMatchObject([{ type: 16, mark: 1, combo_num: 3 }])
})
