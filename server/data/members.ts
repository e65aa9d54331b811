import { sumOf } from '@/core/money'
import { LedgerType } from '@/services/terms'
import { timeText } from '../time'

/** Who is a member where. Amounts are in cents, and a discount of 90 takes a tenth off. */
export const sampleMembers = (now: Date) => {
  const profile = (id: number, userId: number, nickName: string, mobile: string, sex: number) => ({
    id,
    userId,
    nickName,
    mobile,
    sex,
    birthday: '1994-05-20',
    email: '',
    idNumber: '',
    career: '',
    address: '',
  })
  const level = (memberLevelId: number, companyId: number, levelName: string, discount: number, requiredAmount: number) => ({
    memberLevelId,
    companyId,
    levelName,
    discount,
    requiredAmount,
    upgradeType: requiredAmount > 0 ? 0 : -1,
    preMode: Number(discount < 100),
    giftPoints: 0,
    isDefault: Number(requiredAmount === 0),
    dishesList: [] as { dishType: number; dishIds: string[] }[],
  })
  const card = (id: number, memberId: number, companyId: number, memberLevelId: number, createDate = '2026-03-08 12:30:00') => ({
    id,
    memberId,
    companyId,
    memberLevelId,
    points: 120,
    delFlag: 0,
    createDate,
  })
  /** The hot pot restaurant has some more, two of them since today. */
  const others: [userId: number, name: string, sex: number][] = [
    [1036011, '江江', 0],
    [1036094, '阿May', 0],
    [1036152, '老魏', 1],
    [1036388, '何师姐', 0],
    [1036540, '苏木', 1],
    [1036903, '罗阿姨', 0],
  ]
  const joined = (at: number) => (at < 2 ? timeText(now) : `2026-0${at + 2}-1${at} 18:40:00`)
  /** What recharging and spending an amount brings in points. Of its offers those of one `type` are in force. */
  const rule = (
    id: number,
    companyId: number,
    type: number,
    [payAmount, payIntegral]: number[],
    [consumptionAmount, consumptionIntegral]: number[],
  ) => ({
    id,
    companyId,
    type,
    payAmount,
    payIntegral,
    consumptionAmount,
    consumptionIntegral,
    lottery: 0,
    takeOut: '0,1',
    delFlag: 0,
  })
  const offer = (id: number, companyId: number, type: number, pay: number, gift: number) => ({
    id,
    companyId,
    type,
    pay_amount: pay,
    give_amount: type === 0 ? gift : 0,
    free_order_amount: type === 1 ? gift : 0,
    /** 1: the shop has taken it back. */
    delFlag: 0,
  })
  return {
    profiles: [
      profile(501, 1028846, '林小鹿', '13800132046', 0),
      profile(502, 1020017, '周海宁', '13800132017', 0),
      ...others.map(([userId, name, sex], at) => profile(503 + at, userId, name, `1380013${String(userId).slice(3)}`, sex)),
    ],
    levels: [
      level(11, 101, '普通会员', 100, 0),
      level(12, 101, '黄金会员', 90, 100000),
      level(21, 102, '茶友会员', 95, 0),
      level(81, 108, '便当会员', 95, 0),
    ],
    cards: [
      ...[card(1, 501, 101, 12), card(2, 501, 108, 81), card(3, 502, 101, 11), card(4, 502, 102, 21)],
      ...others.map((_, at) => card(5 + at, 503 + at, 101, 11, joined(at))),
      // One shop has no members any more, the other has deleted her.
      card(21, 501, 103, 0),
      { ...card(22, 501, 112, 0), delFlag: 1 },
    ],
    rules: [rule(41, 101, 0, [10000, 10], [1000, 1]), rule(42, 102, 1, [10000, 5], [1000, 1]), rule(43, 108, 0, [5000, 5], [1000, 1])],
    /** What a shop gives for storing value: money (type 0), or an order up to an amount (type 1). */
    offers: [
      offer(31, 101, 0, 30000, 3000),
      offer(32, 101, 1, 50000, 10000),
      offer(33, 102, 0, 10000, 1000),
      offer(34, 102, 1, 20000, 5000),
      offer(35, 108, 0, 10000, 800),
    ],
    /** Orders that members have free, each once: `status` 1 once it was taken. */
    freeOrders: [
      {
        id: '1790123456790000000',
        memberId: 502,
        companyId: 101,
        status: 0,
        delFlag: 0,
        freeOrderAmount: 10000,
        memberRecordDto: { money: 50000 },
        createDate: '2026-12-01 18:20:00',
        /** The payment that it was taken with. */
        payNo: '',
      },
    ],
  }
}

/** What members have stored, in yuan, and what they got for it. */
const recharge = (userId: number, companyId: number, date: string, paid: number, given: number, givenOrder = 0) => ({
  userId,
  companyId,
  type: LedgerType.recharged,
  money: paid + given,
  given,
  givenOrder,
  remark: '会员储值',
  partner_trade_no: `M${date.replace(/\D/g, '')}`,
  date,
})
export const sampleRecharges = [
  ...['2026-03-08 12:34', '2026-04-26 18:02', '2026-06-20 12:15', '2026-08-15 19:40', '2026-10-10 18:21'].map(date =>
    recharge(1028846, 101, date, 300, 30),
  ),
  recharge(1028846, 108, '2026-11-16 12:05', 50, 0),
  recharge(1020017, 101, '2026-12-01 18:20', 500, 0, 100),
]

const dishes = { 牛油鸳鸯锅底: 58, 鲜切牛肉: 68, 屠场毛肚: 52, 时令蔬菜拼盘: 26, 现炸酥肉: 36, 手工酸梅汤: 12, 番茄肥牛饭: 32 }
type Dish = keyof typeof dishes
const feast: Dish[] = ['牛油鸳鸯锅底', '鲜切牛肉', '屠场毛肚', '时令蔬菜拼盘']
const dinner: Dish[] = ['牛油鸳鸯锅底', '屠场毛肚', '时令蔬菜拼盘', '现炸酥肉']
const lunch: Dish[] = ['番茄肥牛饭', '手工酸梅汤']
/** What a member has paid for with stored value at the till. These sales are no orders of the app. */
export const sampleTillSales = [
  ['2026-03-08 13:20', feast],
  ['2026-03-27 12:11', lunch],
  ['2026-04-26 19:35', dinner],
  ['2026-05-14 12:25', lunch],
  ['2026-06-20 13:31', dinner],
  ['2026-07-04 19:02', [...feast, '手工酸梅汤']],
  ['2026-07-22 12:08', lunch],
  ['2026-08-15 20:44', dinner],
  ['2026-09-09 12:17', lunch],
  ['2026-09-26 19:28', dinner],
  ['2026-10-10 19:50', dinner],
  ['2026-11-02 12:12', lunch],
  ['2026-11-21 12:05', lunch, '2026-11-21 13:10'],
].map(([date, names, paidBack], at) => {
  const lines = (names as Dish[]).map(productName => ({ productName, number: 1, price: dishes[productName] }))
  const amount = sumOf(lines, ({ price }) => price)
  const payNo = `S${(date as string).replace(/\D/g, '')}00${100 + at}`
  return {
    userId: 1028846,
    companyId: 101,
    memberLevelId: 12,
    date: date as string,
    payNo,
    lines,
    amount,
    paid: (amount * 9) / 10,
    paidBack: paidBack as string | undefined,
  }
})

/** Shopping coins to buy. With `freely` 1 it is any number, a yuan for each. `tries_limit` says how often a user may, 0 for always. */
export const coinPlans = [
  { id: 701, name: '50购物币', price: 50, num: 50, freely: 0 },
  { id: 702, name: '100购物币', price: 98, num: 100, freely: 0 },
  { id: 703, name: '200购物币', price: 192, num: 200, freely: 0, tries_limit: 3 },
  { id: 704, name: '自定义金额', price: 0, num: 0, freely: 1 },
].map(plan => ({ tries_limit: 0, ...plan, companyId: -7, describe: '<p>购物币只能用于消费，不能提现。</p>' }))
