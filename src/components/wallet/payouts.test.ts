import { expect, test } from 'vitest'
import type { Transfer } from '@/services/wallet/providers'
import { fateOf, type Payout } from './payouts'
import type { Withdrawn } from './purse'

const toWechat: Payout = { owner: 'purse-7', way: 'wx', money: 5, number: 'N1', since: 0, state: 'open' }
const toAlipay: Payout = { ...toWechat, way: 'zfb', number: '', before: [1] }
const record: Withdrawn = { id: 2, way: 'zfb', money: 5, state: 'arrived', partner_trade_no: 'N1' }
const open = { ...record, way: 'wx', state: 'waiting' } as const
const waits: Transfer = { state: 'WAIT_USER_CONFIRM', mchId: 'm', appId: 'a', package: 'p' }
const paid = { ...waits, state: 'SUCCESS' }

test.each<[string, Payout, Withdrawn[] | null, Transfer | undefined, string | undefined]>([
  ['WeChat keeps waits for its owner', toWechat, [open], waits, 'waiting'],
  ['the server calls paid has arrived before its record says so', toWechat, [open], paid, 'arrived'],
  ['is recorded as failed has come back, whatever else is said', toWechat, [{ ...open, state: 'failed' }], paid, 'failed'],
  ['is neither recorded nor answered is unknown', toWechat, [], undefined, undefined],
  ['has neither a yes nor a no is unknown', toWechat, [open], { ...paid, state: '', words: '系统繁忙' }, undefined],
  ['has a new record at Alipay has arrived', toAlipay, [record], undefined, 'arrived'],
  ['has only older records at Alipay is unknown', toAlipay, [{ ...record, id: 1 }], undefined, undefined],
  ['nobody had listed before is unknown', { ...toAlipay, before: undefined }, [record], undefined, undefined],
])('what %s', (_, payout, records, transfer, fate) => expect(fateOf(payout, records, transfer)).toBe(fate))
