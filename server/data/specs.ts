import { SpecType } from '@/services/terms'
import { plainDetail, plainLabel, type Product, type ProductDetail } from '../rows/products'
import type { lines } from './samples'
import { type ShopRow, shopTypes } from './shops'

/** In how many forms a thing is sold: its name, its price beside that of the first, and how many there are (any number when nothing is said). */
type Form = [name: string, factor: number, stock?: number]
/** What can be had with it, by the name of the group. Prices are in yuan. */
interface Extras {
  /** One of them has to be chosen. */
  one?: Record<string, string[]>
  /** Any of them. */
  any?: Record<string, Record<string, number>>
}
type Choice = [forms: Form[], extras?: Extras]

const portions: Form[] = [
  ['一份', 1, 60],
  ['加量装', 1.4, 18],
]
const spicy = { 辣度: ['不辣', '微辣', '中辣', '特辣'] }
const drink = {
  one: { 甜度: ['标准糖', '少糖', '不另加糖'], 冰量: ['正常冰', '少冰', '热饮'] },
  any: { 加料: { 珍珠: 2, 芋圆: 3, 椰果: 2 }, 奶盖: { 芝士奶盖: 4, 海盐奶盖: 5 } },
}

const choices: Record<keyof typeof lines, Choice> = {
  火锅: [portions, { one: spicy, any: { 蘸料: { 麻酱碟: 0, 沙茶酱: 2, 香油蒜泥: 1.5 } } }],
  烧烤: [portions, { one: spicy }],
  奶茶饮品: [
    [
      ['大杯', 1, 80],
      ['超大杯', 1.25, 40],
    ],
    drink,
  ],
  咖啡: [
    [
      ['中杯', 1, 80],
      ['大杯', 1.2, 40],
    ],
    { one: { 奶: ['全脂奶', '燕麦奶'] }, any: { 加料: { 浓缩一份: 4, 香草糖浆: 2 } } },
  ],
  面包甜点: [
    [
      ['当日现做', 1, 24],
      ['双份装', 1.9, 8],
    ],
    { any: { 搭配: { 蜡烛: 1, 餐具一套: 0.5 } } },
  ],
  简餐快餐: [portions, { one: spicy, any: { 加菜: { 煎蛋: 2, 卤豆腐: 2.5, 时蔬: 3 } } }],
  海鲜: [portions, { one: spicy }],
  早茶点心: [portions, { one: { 茶: ['菊普', '铁观音', '茉莉花茶'] } }],
  水果生鲜: [
    [
      ['一份装', 1, 45],
      ['两份装', 1.9, 20],
    ],
    { any: { 搭配: { 礼盒: 5, 保温袋: 2 } } },
  ],
  休闲娱乐: [
    [
      ['周一至周四', 1],
      ['周五至周日', 1.5],
    ],
    { any: { 小食: { 爆米花: 12, 果盘: 28 } } },
  ],
  美容美发: [
    [
      ['短发', 1],
      ['长发', 1.3],
    ],
    { one: { 造型师: ['任选', '总监'] } },
  ],
  鲜花礼品: [
    [
      ['粉白色系', 1, 12],
      ['黄橙色系', 1, 9],
    ],
    { any: { 心意: { 手写卡片: 0, 礼盒包装: 12 } } },
  ],
}

/** What differs from the rest of its shop. */
const own: Record<string, Choice> = {
  一元换购物币: [[['一枚', 1]]],
  茶位费: [[['每位', 1]]],
  纸巾: [[['每包', 1]]],
  羊毛围巾: [
    [
      ['米白', 1, 15],
      ['驼色', 1, 0],
      ['墨绿', 1, 6],
    ],
  ],
  精酿小麦啤酒500ml: [[['冰镇', 1, 120]]],
  // Sold out, and sold as it is.
  向日葵三枝: [
    [
      ['三枝', 1, 0],
      ['五枝', 1.5, 0],
    ],
  ],
  海盐法棍: [[]],
}

const inTenths = (price: number) => Math.round(price * 10) / 10

/** Makes the specifications of one product after the other, then the groups of labels that go with each. */
export function detailsMaker() {
  let [lastDetail, lastLabel] = [70000, 9000]
  return ({ id: productId, companyId, productName, price, aprice, photos }: Product, shop: ShopRow): ProductDetail[] => {
    const line = shopTypes.find(type => type.id === shop.typeId)!.name as keyof typeof lines
    const [forms, { one = {}, any = {} } = {}] = own[productName] ?? choices[line]
    const pictures = photos.split(',')
    const detail = (at: number, row: Partial<ProductDetail>): ProductDetail => ({
      ...plainDetail,
      id: ++lastDetail,
      productId,
      companyId,
      sort: at + 1,
      priceVo: null,
      labelVoList: [],
      ...row,
    })
    const group = (specType: number, prices: Record<string, number>, lblSingle: number): Partial<ProductDetail> => ({
      specType,
      labelVoList: Object.entries(prices).map(([lblName, lblPrice], at) => ({
        ...plainLabel,
        id: ++lastLabel,
        detailId: lastDetail + 1,
        lblName,
        lblPrice,
        lblSingle,
        lblSort: at + 1,
        lblStock: 99,
      })),
    })
    return [
      ...forms.map(([attributeOne, factor, stock], at) => {
        const now = factor === 1 ? aprice : inTenths(aprice * factor)
        const prices = { price: inTenths(price * factor), aprice: now, cprice: inTenths(now * 0.6) }
        const priceVo = { id: lastDetail + 1, companyId, detailId: lastDetail + 1, ...prices }
        return detail(at, {
          attributeOne,
          priceVo,
          photos: pictures[at % pictures.length],
          ckStock: Number(stock !== undefined),
          stock: stock ?? 0,
        })
      }),
      ...Object.entries(one).map(([attributeOne, names], at) =>
        detail(at, { attributeOne, ...group(SpecType.taste, Object.fromEntries(names.map(name => [name, 0])), 1), sort: 1 }),
      ),
      ...Object.entries(any).map(([attributeOne, prices], at) => detail(at, { attributeOne, ...group(SpecType.extras, prices, 0) })),
    ]
  }
}
