/*
 * Checks which gift giftOf picks for a product and a way of entry, and which lines firstPayments
 * writes about red packets.
 */
import { expect, test } from 'vitest'
import { firstPayments, giftOf } from './drawTerms'
import type { GWProductInfo } from './page'

const product = (fields: Partial<GWProductInfo>) => ({ mainPType: 0, type: 0, ...fields }) as GWProductInfo
/**
 * Both gifts are there in every case, so the id that comes back tells which of them was picked.
 */
const both = { gift_id: 4, gift_name: '杯', pgift_id: 5, pgift_name: '饮料' }

test.each<[string, Partial<GWProductInfo>, { loginType?: number; lottery?: number }, number | undefined]>([
  ['the gift of the product', { linkNoGiftTag: 0 }, {}, 5],
  ['not in a case', { linkNoGiftTag: 0 }, { loginType: 2 }, undefined],
  ['not after a lottery', { linkNoGiftTag: 0 }, { lottery: 1 }, undefined],
  ['not for what only new users get', { linkNoGiftTag: 0, receiveUser: 1 }, {}, undefined],
  ['the gift of the group buy, in a case too', { linkNoGiftTag: 1 }, { loginType: 2 }, 4],
  ['none without a draw', { linkNoGiftTag: 1, mainPType: 1 }, {}, undefined],
])('%s', (_, fields, { loginType = 0, lottery = 0 }, gid) =>
  expect(giftOf(product({ ...both, ...fields }), { loginType, lottery })?.gid).toBe(gid),
)

/**
 * Of the drawn 68 comes later, hence the rest in the first case; the others have no rest at 0.
 * With couponMoney 20 both sides get the same and one line is enough. In the third case there is
 * no `model`, so just the packet of 88 and its first payment are told, with 3 to follow.
 */
const money = { modelMoney: 20, couponMoney: 1.2, secend_modelMoney: 68, secend_couponMoney: 0, allCouponMoney: 88, freeze_money_day: 7 }
test.each<[string, Partial<GWProductInfo>, string[]]>([
  ['two kinds', { type: 12, model: 1 }, ['抽中红包首次提现 20元 余数约7天到账', '未抽中红包首次提现 1.2元']],
  ['the same for all', { type: 12, model: 1, couponMoney: 20 }, ['红包首次提现 20元']],
  ['the packet itself', { type: 0, secend_couponMoney: 3 }, ['抽奖红包 ￥88', '红包首次提现 1.2元 余数￥3 约7天到账']],
  ['nothing where the price is paid back', { type: 4, model: 1 }, []],
])('red packets: %s', (_, fields, lines) =>
  expect(firstPayments(product({ ...money, ...fields })).map(line => Object.values(line).filter(Boolean).join(' '))).toEqual(lines),
)
