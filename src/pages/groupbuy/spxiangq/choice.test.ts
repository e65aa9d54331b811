/*
 * Drives useChoice against a faked server, from reading the specifications to the taps of a user.
 * Each test builds its page and choice through chosen(), which has already waited for the first
 * read, and then compares text, price, count or the last toast. The server's answer is a variable
 * that is set anew before each test, so a test can replace it halfway and read again.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { inSetup } from '@/testing/inSetup'
import { toast } from '@/core/toast'
import { useChoice } from './choice'
import { type GWProductInfo, type ProductPage, useProductPage } from './page'

vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
const lastToast = () => vi.mocked(toast).mock.lastCall?.[0]

/**
 * Rows 11 to 14 are specifications and 21 and 22 groups of labels. Group 21 takes one label at a
 * time, group 22 several. C is counted and has nothing left, D has two.
 */
const rows = [
  { id: 11, attributeOne: 'A', spellprice: '10.1' },
  { id: 12, attributeOne: 'B', spellprice: '20.2' },
  { id: 13, attributeOne: 'C', ckstock: 1, stock: 0 },
  { id: 14, attributeOne: 'D', spellprice: 30, ckstock: 1, stock: 2 },
  { id: 21, spec_type: 1, attributeOne: '口味', labels: [1, 2].map(id => ({ id, lblname: `L${id}`, lblsingle: 1, lblprice: id / 10 })) },
  { id: 22, spec_type: 1, attributeOne: '加料', labels: [3, 4].map(id => ({ id, lblname: `L${id}`, lblprice: '0.7' })) },
]
let body: unknown
beforeEach(() => {
  vi.mocked(toast).mockClear()
  body = { rspCode: '0', data: rows }
  fakeServer.reply = () => ({ body })
})

/**
 * Product fields are laid over the defaults in a fresh object each time, because reading the
 * specifications writes the price back into it.
 */
async function chosen(product: Partial<GWProductInfo> = {}, entry: Partial<ProductPage> = {}) {
  const page = inSetup(useProductPage)
  Object.assign(page, entry, {
    proDataInfo: { id: 5, type: 12, spellGroupPrice: 9, earnestMark: 0, pay_max_num: 0, photo: '', ...product },
  })
  const choice = useChoice(page)
  await choice.getGWProductDetail()
  const tap = (group: number, label: number) => {
    const owner = page.productLabelDetailList[group]
    choice.selectProductLabels(owner, owner.labels[label])
  }
  return { page, choice, tap }
}

test('text, price and amount follow each tap, to the cent', async () => {
  const { page, choice, tap } = await chosen()
  const now = () => [choice.selSpecContent, choice.selSpellGroupPrice, choice.buyAmount]
  expect(now()).toEqual(['A/L1', 10.2, 10.2])
  expect(page.proDataInfo!.spellGroupPrice).toBe(10.1)
  tap(1, 0)
  tap(1, 1)
  choice.computeItemCount('+')
  choice.computeItemCount('+')
  expect(now()).toEqual(['A/L1/L3/L4', 11.6, 34.8])
  choice.exchangeDetail(0)
  expect(choice.buyNum).toBe(3)
  choice.exchangeDetail(1)
  expect(now()).toEqual(['B/L1/L3/L4', 21.7, 21.7])
  tap(0, 1)
  expect(now()).toEqual(['B/L2/L3/L4', 21.8, 21.8])
  tap(0, 1)
  expect(now()).toEqual(['B/L3/L4', 21.6, 21.6])
  expect(choice.mustSelList).toEqual([{ selLblSpecId: 22, selLblSpec: '加料', selLblNames: 'L3/L4', selLblIds: '3,4' }])

  choice.exchangeDetail(2)
  expect([lastToast(), choice.selDIndex]).toEqual(['库存不足！', 1])
})

// Labels 3 and 4 belong to one group, yet they are two entries until the first tap joins them as
// "3,4". No label of the first group is in the line, so none is checked there either.
test("a cart's line comes back label by label, until the user changes it", async () => {
  const { choice, tap } = await chosen({}, { selSCDid: 12, selSCLid: '3,4' })
  const ids = () => choice.mustSelList.map(({ selLblIds }) => selLblIds)
  expect([choice.selSpecContent, ids()]).toEqual(['B/L3/L4', ['3', '4']])
  tap(0, 0)
  expect(ids()).toEqual(['1', '3,4'])
})

// The first product stops at its own limit of 2. The second has a limit of 0, which means none, so
// the stock of D stops it.
test('the count keeps between one and what an order may have', async () => {
  const { choice } = await chosen({ pay_max_num: 2 })
  choice.computeItemCount('-')
  expect([choice.buyNum, lastToast()]).toEqual([1, '数量不能小于1'])
  choice.computeItemCount('+')
  choice.computeItemCount('+')
  expect([choice.buyNum, lastToast()]).toEqual([2, '对不起，最多只能选2份！'])

  const { choice: scarce } = await chosen()
  scarce.exchangeDetail(3)
  for (let tap = 0; tap < 3; tap++) scarce.computeItemCount('+')
  expect([scarce.buyNum, lastToast()]).toEqual([2, '仅剩2份'])
})

// Three deposits of 3.3 make 9.9. What remains is told for one piece: 10.1 less 3.3 is 6.8.
test('a deposit is what is paid, whatever is chosen', async () => {
  const { page, choice } = await chosen({ earnestMark: 1, earnestMoney: 3.3 })
  choice.computeItemCount('+')
  choice.computeItemCount('+')
  expect([choice.unitPrice, choice.buyAmount, page.proDataInfo!.remainPayMoney]).toEqual([3.3, 9.9, 6.8])
})

// The second read at the end shows that a failure doesn't stick: the same choice recovers once the
// server answers.
test.each([
  ['the words of a refusal', { rspCode: 5, rspMsg: '商品已删除' }, '商品已删除'],
  ['our own when it has none', { rspCode: 5 }, '获取商品详情失败！'],
  ['nothing more when no answer came', new Error('offline'), '网络异常，请检查网络'],
])('without specifications nothing can be bought, and the user reads %s', async (_, answer, said) => {
  fakeServer.reply = () => (answer instanceof Error ? answer : { body: answer })
  const { choice } = await chosen()
  expect([choice.selSpec, choice.hasFailed, lastToast()]).toEqual([undefined, true, said])
  fakeServer.reply = () => ({ body })
  await choice.getGWProductDetail()
  expect([choice.selSpec?.specs, choice.hasFailed]).toEqual(['A', false])
})
