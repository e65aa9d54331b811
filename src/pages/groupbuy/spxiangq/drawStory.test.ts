import { expect, test } from 'vitest'
import { plainText } from '@/services/groupbuy/gwDescribe'
import { dowithCommonGetGWProductList } from '@/services/groupbuy/gwProductRow'
import { drawLead, drawLines, gradedDrawOf, hasProgress } from './drawStory'
import type { GWProductInfo } from './page'
import { prizeCardOf } from './prizeCard'

/** A product as the server's row becomes it, so that texts and amounts are those of the real road. */
const product = (row: object) => {
  const [read] = dowithCommonGetGWProductList({ rspCode: 0, data: [{ totalNum: 8, lotteryNum: 1, successNum: 3, spellprice: 20, ...row }] })
  return { ...read, mainPType: [5, 16, 17].includes(read.type) ? 1 : 0 } as GWProductInfo
}

const filling = '满8人即自动开奖'
const instant = '消费送抽奖，即时开奖，人人有奖'
const big = '人抽得大奖88元(领取大奖需转发视频)，其余为小奖1.2元'
const forAll = '人人有奖，必有3人抽得大奖(领取大奖需转发视频)'
const goods = `${forAll}，其余为小奖退购物费`
const money = { big_red_money: '88.00', small_red_money: 1.2 }
const favours = { success_money_switch: 1, lottery_couponid_switch: 1 }

test.each<[type: number, row: object, lines: string[]]>([
  [0, favours, [filling, goods, '另有机会获得赠送的小红包和优惠券']],
  [1, favours, [filling, goods, '另有机会获得赠送的优惠券']],
  [2, {}, [filling, goods]],
  [3, {}, [filling, forAll]],
  [3, { couponMoney: 1 }, [filling, `${forAll}，其余为小奖1元红包`]],
  [4, money, [filling, `人人有奖，必有1${big}`]],
  [6, money, [filling, `人人有奖，必有1${big}`]],
  [7, {}, [filling, goods]],
  [8, { success_money_switch: 1 }, [filling, goods, '另有机会获得赠送的小红包']],
  [9, { couponMoney: 2, secend_couponMoney: 0.5 }, [filling, `${goods}+2.5元红包`]],
  [10, {}, [filling, goods]],
  [11, {}, [filling, goods]],
  [12, { ...money, red_set: 1 }, [filling, `人人有奖，必有1${big.replace('1.2', '最少1.2')}`]],
  [13, money, [filling, `人人有奖，必有1${big}`]],
  [13, { ...money, smallType: 4, smallPrizeName: '酸梅汤' }, [filling, `人人有奖，必有1${big.replace('1.2元', '酸梅汤')}`]],
  [14, money, [instant, `每8人必有1${big}`]],
  [15, { ...money, mark: 3 }, [instant, `每8人必有1${big.replaceAll('元', '购物币')}`]],
  [18, {}, [instant]],
  [19, { actualAmount: 10, ...favours }, ['', '20元兑10枚购物币，转发视频赠送参与红包抽奖，人人有奖', '另有机会获得赠送的优惠券']],
])('the draw of type %i %o', (type, row, lines) => {
  const drawn = product({ type, ...row })
  expect([drawLead(drawn), ...drawLines(drawn, gradedDrawOf())].map(plainText)).toEqual(lines)
  expect(hasProgress(drawn)).toBe(lines[0] === filling)
})

test('a draw of several prizes tells the first one first, with yuan for cents', () => {
  const grade = (gradeValue: number, gradeType: number, prize: object, invalid = 0) => ({
    gradeValue,
    gradeType,
    gradeNum: 2,
    invalid,
    ...prize,
  })
  const spellGradeList = [
    grade(3, 3, { gradeRedPacket: 1250 }),
    grade(2, 1, { gradeRedPacket: '50' }),
    grade(1, 2, { productName: '<b>杯</b>' }),
    grade(4, 1, { gradeRedPacket: 9900 }, 1),
  ]
  const lines = drawLines(product({ type: 18 }), gradedDrawOf({ totalNum: '10', spellGradeList }))
  expect(lines.map(plainText)).toEqual([
    '每10人必有2人抽中一等奖<b>杯</b>(领取大奖需转发视频)',
    '二等奖红包0.5元（2人）',
    '三等奖购物币12.5元（2人）',
  ])
})

const sent = { write_off_type: 0 }
const atShop = { write_off_type: 1 }
const consoled = { couponMoney: 2 }
test.each<[row: object, card: string]>([
  // No draw, no prize
  [{ ...sent, ...money, type: 5 }, ''],
  [{ ...atShop, ...money, type: 16 }, ''],
  [{ ...sent, ...money, type: 17 }, ''],
  // Sent
  [{ ...sent, ...consoled, type: 0 }, 'packet 大红包 2'],
  [{ ...sent, ...consoled, type: 9, model: 1, modelMoney: 5, secend_modelMoney: 0.5 }, 'packet 大红包 5.5 true'],
  [{ ...sent, ...money, type: 4, model: 1, modelMoney: 5 }, ''],
  [{ ...sent, ...money, type: 6 }, ''],
  [{ ...sent, type: 7 }, ''],
  // Sent or used at the shop
  [{ ...atShop, ...money, type: 12 }, 'packet 大红包 88'],
  [{ ...sent, ...money, type: 13, mark: 3 }, 'coins 购物币 88枚'],
  [{ ...sent, ...money, type: 15, mark: 1 }, ''],
  [{ ...atShop, type: 14, bigType: 1, bigShoppingCoin: 9 }, ''],
  [{ ...atShop, type: 18, gradeType: 3, gradeValue: 2, gradeRedPacket: 1250 }, 'coins 二等奖 12.5枚'],
  [{ ...sent, type: 18, gradeType: 1, gradeValue: 1, gradeRedPacket: 5000 }, 'packet 一等奖 50'],
  [{ ...sent, type: 18 }, ''],
  [{ ...sent, type: 18, gradeType: 2, gradeValue: 1, gradeProductName: '杯' }, 'goods 一等奖 杯一个'],
  [{ ...atShop, ...money, type: 19 }, ''],
  // Used at the shop
  [{ ...atShop, type: 4 }, 'meal 霸王餐'],
  [{ ...atShop, ...consoled, type: 1 }, 'packet 免费拿 2'],
  [{ ...atShop, ...consoled, type: 2, mark: 3 }, 'coins 购物币 2枚'],
  [{ ...atShop, ...consoled, type: 3, bigType: 1, bigShoppingCoin: 9 }, 'coins 购物币 9枚'],
  [{ ...atShop, ...money, type: 8, bigType: 2, bigShoppingCoin: 9, bigPrizeName: '杯' }, 'goods 大奖 88元+9枚+杯'],
])('the prize of %o', (row, card) => expect(Object.values(prizeCardOf(product(row)) ?? {}).join(' ')).toBe(card))
