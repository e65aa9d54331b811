/*
 * Builds the fixed stock of sample shops and dishes that the server's other sample data draws on.
 * Small helpers turn the few numbers that matter for a group buy into the fields of an offer, and
 * the shop list and the extra dish lists call them while the module loads, so a helper has to
 * stand above its first use. `shopRow` in `shops.ts` takes one entry of the list and makes a
 * shop's row of it, while `specs.ts` picks specifications by a shop's line or by a product's name.
 * Shop names also serve as keys of the extra lists, and nothing but equal spelling ties them
 * together.
 */
import { GWPrizeKind, SaleMode } from '@/services/terms'
import type { Grade, plainProduct, plainSetup, platformOffer, platformTerms } from '../rows/products'

/**
 * The shops of the sample data with what they sell. Pictures name a tone or an awning, the best thing and what lies around it,
 * see `pictures.ts`. All names are made up.
 */
export const lines = {
  火锅: 'pot-of-food',
  烧烤: 'oden',
  奶茶饮品: 'bubble-tea',
  面包甜点: 'shortcake',
  简餐快餐: 'bento-box',
  海鲜: 'lobster',
  水果生鲜: 'watermelon',
  休闲娱乐: 'microphone',
  美容美发: 'lotion-bottle',
  早茶点心: 'teapot',
  咖啡: 'hot-beverage',
  鲜花礼品: 'bouquet',
}

/**
 * The base of the offers that are drawn. One place in the group is set apart in `lotteryNum` and
 * the rest go to `successNum`: with 8 buyers these are 1 and 7. Callers spread the result first
 * and write their own fields after it, since a later field replaces an earlier one. The two
 * amounts are kept as given, not multiplied as in `grade`, and 0 is allowed: `newcomers` passes 0
 * for the big one.
 */
const drawn = (type: number, totalNum: number, big: number, small: number) => ({
  type,
  totalNum,
  lotteryNum: 1,
  successNum: totalNum - 1,
  bigRedMoney: big,
  smallRedMoney: small,
})
/**
 * Differs from `instant` in nothing but the type, so the two can be exchanged without touching the
 * numbers. `fullGroup(8, 88, 1.2)` gives type 12 with 8 places, 1 and 7 of them in `lotteryNum`
 * and `successNum`, and the amounts 88 and 1.2. `coins` starts from the same type but adds a mark.
 */
const fullGroup = (buyers: number, big: number, small: number) => drawn(12, buyers, big, small)
/**
 * The small amount may be 0 when something else takes its place: the dessert shop calls
 * `instant(5, 18, 0)` and adds `smallType` and `smallPrizeName` after the spread.
 */
const instant = (buyers: number, big: number, small: number) => drawn(14, buyers, big, small)
/** The prizes are shopping coins. */
const coins = (buyers: number, big: number, small: number) => ({ ...drawn(12, buyers, big, small), mark: SaleMode.drawOfCoins })
/** One of the buyers gets the money back; for those who buy here for the first time. */
const newcomers = (buyers: number) => ({ ...drawn(4, buyers, 0, 0.5), receiveUser: 1 })
/** Some of the buyers get the goods, the others their money back and something on top. */
const goodsForSome = (type: number, buyers: number, winners: number, consolation: number) => ({
  ...drawn(type, buyers, 0, 0),
  lotteryNum: 0,
  successNum: winners,
  couponMoney: consolation,
})
/**
 * A short form of `goodsForSome` with the type fixed at 8. `special(6, 2, 3)` has 6 places,
 * `successNum` 2 and `couponMoney` 3, while `lotteryNum` and both red amounts are 0. The winners
 * are stated outright here and not derived as the group less one, so they must not exceed the
 * buyers.
 */
const special = (buyers: number, winners: number, consolation: number) => goodsForSome(8, buyers, winners, consolation)
/**
 * The amount is multiplied by 100 here and nowhere else in these helpers, so pass it in the unit
 * of the other amounts: `grade(1, 1, 50)` stores 5000. The kind is money unless the caller names
 * another. `grades` makes three of these whose counts add up to the group: for 10 buyers 1, 2 and
 * 7. Its last count is the buyers less 3, so a group needs at least 4 for the third grade to have
 * a place.
 */
const grade = (gradeValue: number, gradeNum: number, amount: number, gradeType = GWPrizeKind.money): Partial<Grade> => ({
  gradeValue,
  gradeNum,
  gradeType,
  gradeRedPacket: amount * 100,
})
/** The second grade brings shopping coins. */
const grades = (buyers: number, first: number) => ({
  ...drawn(18, buyers, 0, 1),
  spellGradeList: [grade(1, 1, first), grade(2, 2, 5, GWPrizeKind.coins), grade(3, buyers - 3, 1)],
})
/** A dish can go onto the bill of a table with others. */
const dish = { type: 17, mark: SaleMode.direct }
/**
 * The number given goes to `comboNum`, while `totalNum` stays 1 whatever the package holds:
 * `packageOf(2)` has a `comboNum` of 2 and still a group of one. It doesn't build on `drawn`, so
 * the offer has no lottery or red amounts at all.
 */
const packageOf = (pieces: number) => ({ type: 16, mark: SaleMode.package, totalNum: 1, comboNum: pieces })
/** For a yuan there is a shopping coin, and a place in the draw. Coins buy what yuan buy: so the prizes are small beside the price. */
const coinForYuan = (buyers: number, big: number, small: number) => ({
  ...drawn(19, buyers, big, small),
  mark: SaleMode.drawOfCoins,
  productAttribute: 1,
  actualAmount: 1,
})

/** How a product is sold: a kind of group buy with what it brings, and whatever else is not usual. */
type Usual = typeof plainProduct & typeof platformTerms & typeof plainSetup & typeof platformOffer
/**
 * Only `type` has to be given, as the scarf shows with nothing but `{ type: 5 }`. The grades are
 * partial because `grade` fills four fields and no more. The rest is taken from the types of the
 * plain rows, so a field that is added there can be set in an offer without a change here.
 */
export type Offer = { type: number; spellGradeList?: Partial<Grade>[] } & Partial<Usual>
/**
 * The places count, not names: the selling price comes before the former one, and both are plain
 * numbers, so the compiler won't notice when they are swapped. In these lists the second is never
 * below the first; the table charges have them equal. The picture is one string of words parted by
 * spaces, with the tone first. Some names are also keys of `own` in `specs.ts`, such as 羊毛围巾 and
 * 海盐法棍: when one is renamed on one side alone, the product gets the usual choices of its shop's
 * line.
 */
export type Dish = [name: string, price: number, before: number, offer: Offer, picture: string, remark?: string]
/**
 * These are fields of the row that `shopRow` makes, and it spreads `settings` last, so a value
 * given here wins over the default or the derived one. The coffee shop turns `verifySwitch` from 0
 * to 1 that way, and the karaoke shop's `business` of 1 makes it paused instead of open. A new
 * name belongs here only if the row has a field of exactly that name, as nothing translates it.
 */
type Setting =
  'business' | 'type' | 'menuSwitch' | 'verifySwitch' | 'rewTableSwitch' | 'weChatQrCodeSwitch' | 'coverCostUse' | 'deliverySubsidy'
/**
 * What a shop has to tell of itself; numbers, switches and fees that follow from it are worked out
 * in `shopRow`. That function takes the type without `menu` and with any string as `city`, so it
 * can also serve a shop that isn't in this list. An optional field that is left out has a meaning
 * of its own there: without `memberFunction` the shop may have members and its member switch is
 * on.
 */
export interface Sample {
  /**
   * Must be spelt exactly as in `broughtFrom` and `drawnDishes`, with the branch in its full-width
   * brackets. Those are plain string keys, so a name changed here alone leaves its extra dishes
   * behind without an error.
   */
  name: string
  /**
   * Decides more than the label. The place of the key in `lines`, counted from 1, becomes the
   * shop's `typeId`, so 咖啡 is 11, and reordering `lines` renumbers the types. 火锅 also turns on the
   * switches for guests who sit down, and `specs.ts` needs a choice for each line.
   */
  line: keyof typeof lines
  /**
   * Split at single spaces: the awning, the best thing, the second, then the others. The logo
   * takes the first four words, and the two front pictures take them all, with best and second
   * changing places in the other one. A doubled space would count as an empty word and shift what
   * follows.
   */
  picture: string
  /**
   * Goes into the row as it stands, so the tags are parted by a plain comma without a space, not
   * by the full-width one of Chinese text.
   */
  tags: string
  /**
   * Becomes the company's profile unchanged.
   */
  about: string
  /**
   * The province is derived from this: 厦门市 gives 福建省 and any other city 广东省. A city of a third
   * province therefore needs a new case in `shopRow` as well as a new member here.
   */
  city: '深圳市' | '广州市' | '厦门市'
  /**
   * The district alone. It has its own field in the row, beside the city and not joined to it.
   */
  area: string
  /**
   * Street, house and floor, without the city and the district, which the row holds separately.
   */
  site: string
  /**
   * Longitude first, the reverse of the common spoken order. Both are numbers, so a swapped pair
   * compiles; here the first is between 113 and 119 and the second between 22 and 25.
   */
  at: [longitude: number, latitude: number]
  /**
   * Opening and closing time as text. A closing time before the opening one lies on the next day,
   * as in `10:00 - 02:00`, and `00:00 - 24:00` is the whole day.
   */
  hours: string
  /**
   * Also the source of the count of delivered orders, which is a ninth of it, rounded, for a shop
   * that delivers: 2386 gives 265. One shop has 0, which keeps the case of a shop without sales in
   * the data.
   */
  sold: number
  /**
   * Left out, it counts as no. Set, it turns on `takeOutSwitch` and brings the minimum order of
   * 20, the delivery fields and the label for it; otherwise they are all 0. Each shop with an
   * entry in `broughtFrom` has it set, so give both together.
   */
  delivers?: boolean
  /** What differs from other shops, by the names that their rows have for it. */
  settings?: Partial<Record<Setting, number>>
  /** The platform has not let it have members yet (0), or no longer does (2). */
  memberFunction?: 0 | 2
  /** Sends its goods instead of serving them. */
  isMall?: boolean
  /** Charges its guests for tea and tissues. */
  isTeaHouse?: boolean
  /**
   * Headings with the dishes below them, in the order in which they are written. A heading made of
   * digits alone would break that order, since JavaScript puts such keys first.
   */
  menu: Record<string, Dish[]>
}

/** Sold with the first order of a table, never by themselves. */
export const tableCharges: Dish[] = [
  ['茶位费', 5, 5, dish, 'mint teapot teacup-without-handle'],
  ['纸巾', 1, 1, dish, 'sky roll-of-paper soap'],
]

/** What a tea house serves in its private rooms. It is on the menu of those who have scanned the code there. */
export const roomDishes: Dish[] = [['包间点心拼盘', 88, 108, dish, 'rose dumpling moon-cake egg', '六款点心，四人份']]

/**
 * The plain dish with `takeOut` set. The lists below share this one object, so a change to it at
 * run time would reach all of their dishes; spread it into a new object to vary one, as the menus
 * do with `dish`.
 */
const brought = { ...dish, takeOut: 1 }
/** What the hotpot shop brings to the door. */
export const broughtDishes: Dish[] = [
  ['单人番茄小火锅外卖装', 39.8, 48, brought, 'peach pot-of-food tomato cut-of-meat', '自带加热包'],
  ['肥牛饭外卖装', 12.5, 18, brought, 'butter curry-rice egg cut-of-meat'],
  ['冰镇酸梅汤外卖装', 7.5, 9, brought, 'rose cup-with-straw ice cherries', '500ml'],
]

/** What other shops bring to the door, by their name. */
export const broughtFrom: Record<string, Dish[]> = {
  半山茶铺: [
    ['桂花乌龙奶茶外卖装', 17.8, 22, brought, 'mint bubble-tea lemon mango', '大杯，冰另装'],
    ['西瓜椰外卖装', 15, 18, brought, 'rose watermelon ice coconut'],
  ],
  '阿婆手工水饺馆（南山书城地铁口店）': [
    ['荠菜猪肉水饺20只外卖装', 29.9, 36, brought, 'stone dumpling garlic hot-pepper', '煮好送到，配蘸料'],
    ['牛肉面外卖装', 27, 32, brought, 'peach steaming-bowl cut-of-meat egg', '汤和面分装'],
  ],
  渔火小龙虾大排档: [['蒜蓉小龙虾外卖装', 62, 78, brought, 'sky lobster garlic butter', '约一斤，送手套']],
  '果然新鲜（香蜜湖店）': [
    ['西瓜切盒', 15.8, 19, brought, 'mint watermelon melon leafy-green', '500g，现切'],
    ['葡萄草莓拼盒', 26, 32, brought, 'rose grapes strawberry cherries', '400g，洗净'],
  ],
  慢慢咖啡: [['燕麦拿铁两杯外卖装', 39, 48, brought, 'peach hot-beverage glass-of-milk cookie', '店家送到，不收配送费']],
  '川味小厨（宝安中心店）': [['回锅肉饭外卖装', 29, 35, brought, 'butter cooked-rice cut-of-meat hot-pepper', '辣度可以商量']],
  花田邮局: [['小束郁金香', 49, 59, brought, 'rose tulip bouquet white-flower', '五枝，附手写卡片']],
}

/** What the mall draws among two or three, and what it offers to new users. */
export const goodsForFew: Dish[] = [
  ['高山苹果五斤', 36, 49, goodsForSome(0, 2, 1, 2), 'mint red-apple green-apple basket'],
  ['桂花糯米藕两节', 22, 32, goodsForSome(1, 3, 2, 1), 'rose honey-pot cherry-blossom leafy-green'],
  ['手剥松子一罐', 39, 55, goodsForSome(8, 3, 1, 3), 'butter chestnut peanuts basket'],
  ['新人尝鲜土鸡蛋20枚', 4.9, 36, goodsForSome(3, 5, 2, 1), 'sky egg basket leafy-green', '新人价，每单限一份'],
]

/** What shops of the town draw among a few of their guests, by the name of the shop. */
export const drawnDishes: Record<string, Dish[]> = {
  '阿婆手工水饺馆（南山书城地铁口店）': [['鲜虾水饺二十只', 28, 38, goodsForSome(0, 4, 2, 1), 'stone dumpling fried-shrimp leafy-green']],
  麦田面包房: [
    ['肉桂苹果卷两只', 18, 26, goodsForSome(0, 4, 2, 1), 'butter croissant red-apple honey-pot'],
    ['第一只可颂', 3.9, 12, goodsForSome(3, 5, 2, 0.5), 'peach croissant butter glass-of-milk', '新人价，每单限一份'],
  ],
  渔火小龙虾大排档: [['蒜蓉小龙虾一斤', 58, 88, goodsForSome(1, 6, 3, 3), 'sky lobster garlic lemon']],
  炭间烧鸟: [['招牌鸡肉串五支', 25, 36, goodsForSome(0, 5, 2, 1), 'peach oden poultry-leg beer-mug']],
  慢慢咖啡: [['手冲单品一杯', 26, 35, goodsForSome(1, 4, 2, 1), 'stone hot-beverage cookie glass-of-milk']],
}

/**
 * The order matters. `shopRow` numbers a shop 101 plus its index, and `rewards.ts` and
 * `settlements.ts` refer to shops by such numbers: 慢慢咖啡 is at index 11 and is 112 there. Put a new
 * shop at the end, or those numbers point to its neighbours. Between them the menus use the types
 * 0 to 9 and 12 to 19, several of them just once, such as 16 with the dumplings for two and 18
 * with the strawberries, so dropping a dish can drop the only sample of its type.
 */
export const samples: Sample[] = [
  {
    name: '巷口老火锅（海岸城店）',
    line: '火锅',
    picture: 'red pot-of-food cut-of-meat beer-mug brown-mushroom leafy-green',
    tags: '鲜切牛肉,可停车,深夜营业',
    about: '牛油锅底每天现炒，牛肉当天到店、现点现切。',
    city: '深圳市',
    area: '南山区',
    site: '文心五路33号海岸城东座3层312铺',
    at: [113.9364, 22.5173],
    hours: '10:00 - 02:00',
    sold: 2386,
    delivers: true,
    menu: {
      火锅套餐: [
        [
          '鲜切牛肉双人火锅套餐（含锅底、蘸料、酸梅汤两杯）',
          128,
          198,
          { ...fullGroup(8, 88, 1.2), depict: '精酿小麦啤酒500ml' },
          'peach pot-of-food cut-of-meat leafy-green brown-mushroom hot-pepper',
          '到店使用，免预约，两人吃刚好',
        ],
        ['四人欢聚火锅套餐', 268, 398, coins(10, 100, 3), 'rose shallow-pan-of-food egg onion hot-pepper ear-of-corn', '含八荤六素一锅底'],
      ],
      鲜切牛肉: [
        ['现切吊龙牛肉', 58, 78, { ...fullGroup(5, 30, 0.5), periodsSwitch: 1 }, 'rose cut-of-meat hot-pepper onion', '200g，当日鲜牛'],
        ['手打牛肉丸', 36, 48, special(6, 2, 3), 'sky fish-cake-with-swirl leafy-green garlic', '10粒，弹牙多汁'],
      ],
      锅底: [['番茄牛油鸳鸯锅', 48, 58, dish, 'butter shallow-pan-of-food tomato hot-pepper']],
      涮菜拼盘: [['时令蔬菜拼盘', 26, 32, dish, 'mint leafy-green potato ear-of-corn brown-mushroom']],
      主食酒水: [
        ['番茄肥牛饭', 28, 35, dish, 'butter curry-rice tomato egg'],
        ['精酿小麦啤酒500ml', 18, 25, dish, 'butter clinking-beer-mugs lemon'],
      ],
    },
  },
  {
    name: '半山茶铺',
    line: '奶茶饮品',
    picture: 'green bubble-tea tangerine lemon mango teapot',
    tags: '现煮茶底,糖度可选',
    about: '茶叶来自凤凰山，每四小时煮一锅新茶。',
    city: '深圳市',
    area: '南山区',
    site: '后海大道2388号怡化金融科技大厦1层',
    at: [113.9422, 22.5228],
    hours: '09:30 - 22:30',
    sold: 9120,
    delivers: true,
    menu: {
      招牌奶茶: [
        ['现煮桂花乌龙奶茶（大杯，少糖可选）', 16.8, 22, instant(5, 18, 0.3), 'mint bubble-tea lemon mango', '糖度和冰量可选'],
        ['手捣鸭屎香柠檬茶', 15, 19, newcomers(5), 'butter tropical-drink lemon leafy-green', '第一次来的朋友有机会免单'],
      ],
      鲜果茶: [
        ['杨枝甘露', 18, 24, instant(5, 16, 0.3), 'peach cup-with-straw mango tangerine'],
        ['满杯西瓜椰', 14, 18, { ...dish, promotionSwitch: 1 }, 'mint watermelon ice coconut'],
      ],
    },
  },
  {
    name: '阿婆手工水饺馆（南山书城地铁口店）',
    memberFunction: 2,
    line: '简餐快餐',
    picture: 'blue dumpling garlic steaming-bowl egg leafy-green',
    tags: '当天现包,老字号',
    about: '开了二十二年的小馆子，饺子只卖当天包的。',
    city: '深圳市',
    area: '南山区',
    site: '南海大道2748号南山书城负一层B12',
    at: [113.9424, 22.536],
    hours: '07:30 - 21:00',
    sold: 741,
    delivers: true,
    settings: { deliverySubsidy: 3 },
    menu: {
      水饺: [
        ['手工荠菜猪肉水饺30只', 39.9, 52, fullGroup(6, 30, 0.5), 'stone dumpling garlic hot-pepper', '可堂食，也可以带生饺回家'],
        ['韭菜鸡蛋虾仁水饺20只', 32, 40, packageOf(2), 'sky dumpling fried-shrimp egg'],
      ],
      汤面: [['老汤牛肉面', 26, 32, fullGroup(5, 20, 0.5), 'peach steaming-bowl cut-of-meat leafy-green egg']],
    },
  },
  {
    name: '麦田面包房',
    line: '面包甜点',
    picture: 'ochre croissant birthday-cake baguette-bread cookie bread',
    tags: '每日现烤,天然酵母,下午茶',
    about: '早上七点出第一炉，卖完就歇。',
    city: '深圳市',
    area: '南山区',
    site: '桃园路8号田厦国际中心1层',
    at: [113.9103, 22.5337],
    hours: '07:00 - 21:30',
    sold: 0,
    menu: {
      蛋糕: [['草莓奶油切件蛋糕2份（动物奶油，当日现做）', 29.9, 46, dish, 'rose shortcake strawberry cherries']],
      面包: [
        ['黄油可颂4只', 25, 32, dish, 'butter croissant butter glass-of-milk'],
        ['海盐法棍', 12, 15, dish, 'stone baguette-bread salt butter'],
      ],
    },
  },
  {
    name: '渔火小龙虾大排档',
    line: '海鲜',
    picture: 'teal lobster beer-mug lemon crab oyster',
    tags: '鲜活现做,送啤酒,露天座位',
    about: '虾从洪湖空运，下锅前都是活的。',
    city: '深圳市',
    area: '南山区',
    site: '登良路天安南油工业区2栋1层',
    at: [113.9262, 22.4925],
    hours: '17:00 - 03:00',
    sold: 1620,
    delivers: true,
    settings: { menuSwitch: 0, type: 3 },
    menu: {
      当家小海鲜: [
        ['麻辣小龙虾三斤装', 158, 218, coins(10, 60, 2), 'sky lobster lemon beer-mug', '约60只，送两瓶啤酒'],
        ['蒜蓉小龙虾两斤装', 118, 158, { ...fullGroup(8, 58, 1), receiveUser: 1 }, 'stone lobster garlic butter'],
        ['椒盐濑尿虾', 68, 88, { ...special(5, 1, 5), tiktok_index: 1 }, 'mint fried-shrimp salt lemon'],
      ],
    },
  },
  {
    name: '炭间烧鸟',
    line: '烧烤',
    picture: 'plum oden meat-on-bone beer-mug poultry-leg bell-pepper',
    tags: '备长炭,深夜营业',
    about: '一串一串烤，坐吧台能和师傅聊天。',
    city: '深圳市',
    area: '福田区',
    site: '车公庙泰然四路210栋1层',
    at: [114.0258, 22.5353],
    hours: '17:30 - 02:00',
    sold: 893,
    menu: {
      烤串: [
        ['烧鸟拼盘12串', 88, 118, fullGroup(8, 66, 1), 'peach oden bell-pepper lemon'],
        ['蜜汁烤鸡腿2只', 32, 40, { ...instant(5, 20, 0.3), downAppSwitch: 1 }, 'butter poultry-leg lemon leafy-green'],
      ],
    },
  },
  {
    name: '晨光早茶楼（福田店）',
    line: '早茶点心',
    picture: 'green teapot dumpling egg moon-cake teacup-without-handle',
    tags: '现做点心,有包间,可停车',
    about: '六点半开门，街坊们从这里开始一天。',
    city: '深圳市',
    area: '福田区',
    site: '福华路319号兆邦基大厦2层',
    at: [114.0601, 22.5349],
    hours: '06:30 - 15:00',
    sold: 3310,
    isTeaHouse: true,
    menu: {
      点心: [
        [
          '双人早茶套餐（虾饺、烧卖、肠粉、凤爪、一壶茶）',
          78,
          108,
          fullGroup(8, 58, 1),
          'mint dumpling fried-shrimp teacup-without-handle',
        ],
        ['流沙月饼4只', 36, 48, { ...dish, status: 1 }, 'butter moon-cake teapot egg'],
      ],
    },
  },
  {
    name: '一勺盖饭',
    line: '简餐快餐',
    picture: 'ochre curry-rice egg tomato cooked-rice bento-box',
    tags: '十分钟出餐,米饭免费加',
    about: '写字楼楼下的一顿好饭。',
    city: '深圳市',
    area: '福田区',
    site: '深南大道6008号报业大厦负一层',
    at: [114.0433, 22.5405],
    hours: '00:00 - 24:00',
    sold: 5204,
    delivers: true,
    menu: {
      盖饭: [
        ['咖喱牛腩饭', 29.9, 36, instant(6, 28, 0.4), 'butter curry-rice cut-of-meat carrot potato'],
        ['照烧鸡腿便当', 26, 32, newcomers(6), 'peach bento-box poultry-leg egg'],
      ],
      外卖: [
        [
          '双拼盖饭外卖套餐',
          33.8,
          42,
          { ...instant(6, 30, 0.4), takeOut: 1 },
          'sky bento-box cut-of-meat egg leafy-green',
          '含餐具，三公里内送达',
        ],
        ['番茄牛腩饭外卖装', 28.8, 35, { ...dish, takeOut: 1 }, 'butter curry-rice tomato cut-of-meat'],
      ],
    },
  },
  {
    name: '果然新鲜（香蜜湖店）',
    line: '水果生鲜',
    picture: 'green watermelon grapes strawberry peach melon',
    tags: '现挑现切,当季水果',
    about: '凌晨从批发市场挑货，当天卖完。',
    city: '深圳市',
    area: '福田区',
    site: '香梅路2001号水榭花都商铺12号',
    at: [114.0306, 22.5487],
    hours: '08:00 - 23:00',
    sold: 6480,
    delivers: true,
    menu: {
      果盒: [
        ['四季鲜切果盒1kg', 32, 45, fullGroup(5, 20, 0.4), 'mint watermelon grapes strawberry'],
        ['丹东草莓两斤', 59, 78, { ...grades(10, 50), payMaxNum: 2, maxNum: 30 }, 'rose strawberry cherries leafy-green'],
      ],
    },
  },
  {
    name: '回声量贩KTV（欢乐海岸店）',
    line: '休闲娱乐',
    picture: 'plum microphone beer-mug popcorn headphone musical-notes',
    tags: '可停车,自带酒水,通宵场',
    about: '新换的音响，小包也有舞台灯。',
    city: '深圳市',
    area: '南山区',
    site: '白石路东8号欢乐海岸购物中心4层',
    at: [113.9867, 22.5221],
    hours: '12:00 - 06:00',
    sold: 1275,
    settings: { business: 1 },
    menu: {
      欢唱套餐: [
        ['周末小包三小时欢唱（含爆米花和饮料）', 99, 168, fullGroup(10, 99, 1), 'rose microphone popcorn cup-with-straw'],
        ['工作日下午场两小时', 39, 68, instant(5, 30, 0.5), 'sky studio-microphone popcorn musical-notes'],
      ],
    },
  },
  {
    name: '栗子造型',
    line: '美容美发',
    picture: 'blue scissors lotion-bottle barber-pole mirror bubbles',
    tags: '不推销,免费停车两小时',
    about: '一位师傅从洗到吹，不办卡也是一个价。',
    city: '深圳市',
    area: '南山区',
    site: '科苑路15号科兴科学园B栋2层',
    at: [113.9437, 22.5489],
    hours: '10:00 - 21:00',
    sold: 468,
    menu: {
      剪发: [
        ['洗剪吹一次（男女同价）', 58, 98, fullGroup(6, 58, 0.5), 'stone scissors lotion-bottle mirror'],
        ['头皮舒缓护理60分钟', 128, 198, dish, 'mint lotion-bottle bubbles white-flower'],
      ],
    },
  },
  {
    name: '慢慢咖啡',
    line: '咖啡',
    picture: 'ochre hot-beverage croissant cookie doughnut glass-of-milk',
    tags: '自家烘焙,可带宠物',
    about: '门口有一棵大榕树，猫叫拿铁。',
    city: '深圳市',
    area: '南山区',
    site: '华侨城创意文化园北区B3栋',
    at: [113.9925, 22.5402],
    hours: '09:00 - 21:00',
    sold: 2044,
    delivers: true,
    settings: { coverCostUse: 1, rewTableSwitch: 1, verifySwitch: 1, weChatQrCodeSwitch: 1 },
    menu: {
      咖啡: [
        ['燕麦拿铁（热）', 22, 28, instant(5, 20, 0.3), 'peach hot-beverage glass-of-milk cookie'],
        ['咖啡配可颂早餐', 32, 42, dish, 'butter croissant hot-beverage butter'],
      ],
    },
  },
  {
    name: '川味小厨（宝安中心店）',
    line: '简餐快餐',
    picture: 'red shallow-pan-of-food hot-pepper cooked-rice garlic fish',
    tags: '无味精,有包间',
    about: '老板娘是自贡人，辣度可以商量。',
    city: '深圳市',
    area: '宝安区',
    site: '兴华一路2号建安山海中心1层',
    at: [113.8887, 22.5557],
    hours: '10:30 - 22:00',
    sold: 1718,
    delivers: true,
    menu: {
      招牌川菜: [
        ['酸菜鱼双人餐', 89, 128, fullGroup(8, 68, 1), 'sky fish hot-pepper garlic lemon'],
        ['回锅肉配米饭', 34, 42, dish, 'stone cooked-rice cut-of-meat hot-pepper'],
      ],
    },
  },
  {
    name: '花田邮局',
    line: '鲜花礼品',
    picture: 'plum bouquet rose wrapped-gift tulip sunflower',
    tags: '两小时送达,手写卡片',
    about: '每束花里都有一张手写的卡片。',
    city: '深圳市',
    area: '罗湖区',
    site: '宝安南路1881号华润万象城4层',
    at: [114.1107, 22.5392],
    hours: '09:00 - 21:30',
    sold: 382,
    delivers: true,
    menu: {
      花束: [
        ['混合花束一束（应季花材）', 69, 99, fullGroup(6, 50, 1), 'rose bouquet tulip white-flower'],
        ['向日葵三枝', 29, 39, dish, 'butter sunflower wrapped-gift'],
      ],
    },
  },
  {
    name: '西关姨妈糖水铺',
    memberFunction: 0,
    line: '面包甜点',
    picture: 'plum bowl-with-spoon mango coconut glass-of-milk peach',
    tags: '老字号,现熬',
    about: '双皮奶要等二十分钟，值得。',
    city: '广州市',
    area: '荔湾区',
    site: '宝华路123号',
    at: [113.2405, 23.1163],
    hours: '10:00 - 23:30',
    sold: 4120,
    menu: {
      糖水: [
        [
          '双皮奶两碗',
          22,
          28,
          { ...instant(5, 18, 0), smallType: 2, smallPrizeName: '姜撞奶一碗' },
          'sky bowl-with-spoon glass-of-milk cherries',
        ],
        ['芒果西米露', 16, 20, dish, 'butter custard mango coconut'],
      ],
    },
  },
  {
    name: '珠江夜宵海鲜粥',
    line: '海鲜',
    picture: 'teal pot-of-food crab fried-shrimp squid oyster',
    tags: '江景,深夜营业',
    about: '一锅粥煮四十分钟，配江风。',
    city: '广州市',
    area: '海珠区',
    site: '滨江西路88号',
    at: [113.2643, 23.1087],
    hours: '18:00 - 04:00',
    sold: 1533,
    menu: {
      砂锅粥: [
        ['膏蟹虾粥三人份', 118, 158, fullGroup(8, 88, 1), 'sky pot-of-food crab fried-shrimp'],
        ['炭烤生蚝半打', 48, 60, dish, 'stone oyster garlic lemon'],
      ],
    },
  },
  {
    name: '天河北牛肉火锅',
    line: '火锅',
    picture: 'red pot-of-food cut-of-meat leafy-green ear-of-corn beer-mug',
    tags: '潮汕牛肉,可停车',
    about: '一头牛分十二个部位，墙上有图。',
    city: '广州市',
    area: '天河区',
    site: '天河北路233号中信广场3层',
    at: [113.3248, 23.1415],
    hours: '11:00 - 01:00',
    sold: 2850,
    menu: {
      套餐: [
        ['潮汕牛肉火锅三人餐', 188, 268, fullGroup(10, 128, 2), 'rose cut-of-meat leafy-green ear-of-corn brown-mushroom'],
        ['牛肉丸汤粉', 24, 30, dish, 'stone steaming-bowl fish-cake-with-swirl leafy-green'],
      ],
    },
  },
  {
    name: '北京路云吞面',
    line: '简餐快餐',
    picture: 'blue steaming-bowl dumpling egg fried-shrimp chopsticks',
    tags: '竹升面,十分钟出餐',
    about: '面是竹杠压的，汤是大地鱼熬的。',
    city: '广州市',
    area: '越秀区',
    site: '北京路步行街219号',
    at: [113.2694, 23.1253],
    hours: '07:00 - 22:00',
    sold: 3975,
    menu: {
      云吞面: [
        ['鲜虾云吞面', 19.9, 26, newcomers(5), 'peach steaming-bowl fried-shrimp egg'],
        ['净云吞一碗', 16, 20, dish, 'mint dumpling fried-shrimp'],
      ],
    },
  },
  {
    name: '荔枝湾水果行',
    line: '水果生鲜',
    picture: 'green melon cherries pineapple grapes banana',
    tags: '产地直发,现挑现称',
    about: '荔枝季从树上到店里只要六个小时。',
    city: '广州市',
    area: '荔湾区',
    site: '龙津西路9号',
    at: [113.2379, 23.1236],
    hours: '08:00 - 22:30',
    sold: 2260,
    menu: {
      应季水果: [
        ['阳光玫瑰葡萄两斤', 45, 60, fullGroup(6, 36, 0.5), 'mint grapes cherries'],
        ['金钻凤梨两只', 28, 36, dish, 'butter pineapple banana'],
      ],
    },
  },
  {
    name: '沙坡尾海蛎煎',
    line: '海鲜',
    picture: 'teal oyster egg leafy-green fish lemon',
    tags: '老字号,现点现做',
    about: '海蛎每天早上从码头挑来。',
    city: '厦门市',
    area: '思明区',
    site: '大学路180号',
    at: [118.0916, 24.4383],
    hours: '10:00 - 21:00',
    sold: 1890,
    menu: {
      小吃: [
        ['海蛎煎大份', 28, 35, instant(5, 22, 0.3), 'sky oyster egg leafy-green'],
        ['沙茶面配鱿鱼', 26, 32, dish, 'peach steaming-bowl squid leafy-green'],
      ],
    },
  },
  {
    name: '中山路花生汤',
    line: '早茶点心',
    picture: 'ochre bowl-with-spoon peanuts egg fortune-cookie doughnut',
    tags: '早餐,老字号',
    about: '花生熬到入口就化，配一根油条。',
    city: '厦门市',
    area: '思明区',
    site: '中山路步行街76号',
    at: [118.0779, 24.4564],
    hours: '06:30 - 20:00',
    sold: 2710,
    menu: {
      早餐: [
        ['花生汤配油条', 12, 16, newcomers(5), 'butter bowl-with-spoon peanuts egg'],
        ['茶点拼盘', 22, 28, dish, 'stone fortune-cookie teapot moon-cake'],
      ],
    },
  },
  {
    name: '鹭岛山海烧烤',
    line: '烧烤',
    picture: 'plum meat-on-bone squid beer-mug ear-of-corn oyster',
    tags: '海景,露天座位',
    about: '坐在堤边吃，退潮时能看见灯塔。',
    city: '厦门市',
    area: '思明区',
    site: '环岛南路曾厝垵文创村32号',
    at: [118.1253, 24.4272],
    hours: '17:00 - 02:00',
    sold: 1104,
    menu: {
      烧烤: [
        ['山海烧烤双人餐', 98, 138, fullGroup(8, 78, 1), 'peach meat-on-bone squid ear-of-corn'],
        ['铁板鱿鱼三串', 24, 30, dish, 'sky squid hot-pepper lemon'],
      ],
    },
  },
  {
    name: '鼓浪听风咖啡',
    line: '咖啡',
    picture: 'blue hot-beverage shortcake cookie doughnut croissant',
    tags: '海景,可带宠物',
    about: '老别墅的二楼，风从海上来。',
    city: '厦门市',
    area: '思明区',
    site: '鼓浪屿龙头路102号',
    at: [118.0671, 24.4477],
    hours: '09:30 - 20:00',
    sold: 967,
    menu: {
      下午茶: [
        ['双人下午茶（两杯咖啡、一份蛋糕）', 68, 92, fullGroup(6, 50, 1), 'rose shortcake hot-beverage cookie'],
        ['海盐焦糖拿铁', 28, 34, dish, 'stone hot-beverage salt cookie'],
      ],
    },
  },
  {
    name: '集美学村奶茶站',
    line: '奶茶饮品',
    picture: 'green bubble-tea glass-of-milk peach tropical-drink ice',
    tags: '鲜奶现做,糖度可选',
    about: '出校门左转，排队的那家就是。',
    city: '厦门市',
    area: '集美区',
    site: '石鼓路9号',
    at: [118.0958, 24.5726],
    hours: '10:00 - 22:30',
    sold: 5530,
    menu: {
      奶茶: [
        ['黑糖珍珠鲜奶', 13.8, 18, instant(5, 14, 0.2), 'peach bubble-tea glass-of-milk'],
        ['蜜桃乌龙', 15, 19, dish, 'rose cup-with-straw peach leafy-green'],
        ['芋泥波波鲜奶', 4.9, 18, { ...goodsForSome(3, 5, 5, 0), receiveUser: 1 }, 'stone bubble-tea glass-of-milk potato', '新朋友第一杯'],
      ],
    },
  },
  {
    name: '山里来货商城',
    line: '水果生鲜',
    picture: 'green honey-pot chestnut sheaf-of-rice basket package',
    tags: '产地直发,包邮',
    about: '东西从产地直接寄到家。',
    city: '深圳市',
    area: '龙岗区',
    site: '平湖华南大道1号华南城物流区A12栋',
    at: [114.1289, 22.6921],
    hours: '09:00 - 18:00',
    sold: 2930,
    isMall: true,
    menu: {
      粮油干货: [
        [
          '五常稻花香大米5kg',
          59.9,
          79,
          { ...drawn(13, 8, 50, 1), earnestMark: 1, earnestMoney: 10 },
          'stone cooked-rice sheaf-of-rice basket',
          '当季新米，抽真空包装',
        ],
        ['临安山核桃仁两罐', 45, 62, { ...drawn(15, 5, 30, 0.5), pdepict: '秦岭土蜂蜜500g' }, 'butter chestnut peanuts honey-pot'],
        ['秦岭土蜂蜜500g', 48, 66, dish, 'peach honey-pot hibiscus lemon'],
      ],
      点心: [
        ['云南鲜花饼10枚', 32, 45, goodsForSome(9, 6, 2, 3), 'rose moon-cake hibiscus cookie'],
        ['东北大板栗三斤', 29.9, 42, goodsForSome(0, 10, 3, 2), 'butter chestnut basket peanuts'],
        ['闽南花生酥一盒', 26, 35, goodsForSome(1, 5, 2, 2), 'sky peanuts cookie teacup-without-handle'],
        ['手工米饼两包', 19.9, 28, goodsForSome(2, 6, 3, 1), 'mint rice-cracker cooked-rice salt'],
      ],
      居家: [
        ['竹柄牙刷四支', 19.9, 29, drawn(6, 5, 0, 0.5), 'mint toothbrush soap leafy-green'],
        ['冷制手工皂礼盒', 39, 58, goodsForSome(7, 10, 3, 5), 'sky soap bubbles white-flower'],
        ['羊毛围巾', 89, 139, { type: 5 }, 'rose scarf socks wrapped-gift', '买就送一双羊毛袜'],
        ['一元换购物币', 1, 1, coinForYuan(10, 0.5, 0.01), 'butter coin red-envelope party-popper'],
      ],
    },
  },
]
