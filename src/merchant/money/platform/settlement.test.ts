import { expect, test } from 'vitest'
import { settlementText } from './settlement'

const entry = (businessType: string, settlementMode = 'commission', minRate = 0, maxRate = 0) => ({
  businessType,
  settlementMode,
  minRate,
  maxRate,
})

test.each([
  [
    'each business has its own',
    [entry('instore', 'commission', 3, 5), entry('takeaway', 'commission', 0, 8), entry('cashier', 'base')],
    '合作模式：到店扣点3%~5% 外卖扣点8% 收银机保底价',
  ],
  ['some are not settled yet', [entry('instore', 'base')], '合作模式：到店保底价 外卖 收银机'],
  ['nothing is', [], ''],
])('%s', (_, entries, text) => expect(settlementText(entries)).toBe(text))
