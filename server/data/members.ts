/** Who is a member where. Amounts are in cents, and a discount of 90 takes a tenth off. */
export const sampleMembers = () => {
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
    upgradeType: 0,
    preMode: Number(discount < 100),
    giftPoints: 0,
    isDefault: Number(requiredAmount === 0),
    dishesList: [] as { dishType: number; dishIds: string[] }[],
  })
  const card = (id: number, memberId: number, companyId: number, memberLevelId: number) => ({
    id,
    memberId,
    companyId,
    memberLevelId,
    points: 120,
    delFlag: 0,
    createDate: '2026-03-08 12:30:00',
    lasttime: '2026-11-02 19:12:00',
  })
  /** What recharging and spending an amount brings in points. Of its offers those of one `type` are in force. */
  const rule = (
    id: number,
    companyId: number,
    type: number,
    [payAmount, payIntegral]: number[],
    [consumptionAmount, consumptionIntegral]: number[],
  ) => ({
    ...{ id, companyId, type, payAmount, payIntegral, consumptionAmount, consumptionIntegral },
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
  })
  return {
    profiles: [profile(501, 1028846, '林小鹿', '13800132046', 0), profile(502, 1020017, '周海宁', '13800132017', 0)],
    levels: [
      level(11, 101, '普通会员', 100, 0),
      level(12, 101, '黄金会员', 90, 100000),
      level(21, 102, '茶友会员', 95, 0),
      level(81, 108, '便当会员', 95, 0),
    ],
    cards: [card(1, 501, 101, 12), card(2, 501, 108, 81), card(3, 502, 101, 11), card(4, 502, 102, 21)],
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
        id: 61,
        memberId: 502,
        companyId: 101,
        status: 0,
        delFlag: 0,
        freeOrderAmount: 10000,
        memberRecordDto: { money: 50000 },
        createDate: '2026-12-01 18:20:00',
      },
    ],
  }
}

/** What members have stored, in yuan. */
export const sampleStored = [
  { userId: 1028846, companyId: 101, money: 300 },
  { userId: 1028846, companyId: 108, money: 50 },
  { userId: 1020017, companyId: 101, money: 500 },
]

/** Shopping coins to buy. With `freely` 1 it is any number, a yuan for each. */
export const coinPlans = [
  { id: 701, name: '50购物币', price: 50, num: 50, freely: 0 },
  { id: 702, name: '100购物币', price: 98, num: 100, freely: 0 },
  { id: 703, name: '200购物币', price: 192, num: 200, freely: 0 },
  { id: 704, name: '自定义金额', price: 0, num: 0, freely: 1 },
].map(plan => ({ ...plan, companyId: -7, tries_limit: 0, describe: '<p>购物币只能用于消费，不能提现。</p>' }))
