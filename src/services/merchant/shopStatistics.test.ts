import { expect, test } from 'vitest'
import { shopStatDetailOf, shopStatTotalOf } from './shopStatistics'

test('what was ordered at the tables comes as a number or table by table', () => {
  expect(shopStatDetailOf({ smd: '7' })).toMatchObject({ scanCnt: 7, scanCntList: [] })
  const byTable = shopStatDetailOf({ smd: { total: 5, tableNum: { A08桌: 3, 大厅: '2' } } })
  expect(byTable).toMatchObject({
    scanCnt: 5,
    scanCntList: [
      { tableNum: 'A08', tableCnt: 3 },
      { tableNum: '大厅', tableCnt: 2 },
    ],
  })
})

test('a way of sale that the answer leaves out has sold nothing', () => {
  const { inAppData, outAppData } = shopStatTotalOf({ dd: { buy: { cnt: 2, buy: '10.505' }, ref: { amt: 3 } }, wm: null })
  expect(inAppData).toMatchObject({ orderCnt: 2, amount: 10.51, amountList: { refund: 3, redAmount: 0 } })
  expect(outAppData).toMatchObject({ orderCnt: 0, amount: 0, copyList: { refundCnt: 0 } })
})
