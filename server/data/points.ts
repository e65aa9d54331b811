/*
 * Builds fixed sample data for spending points: a catalogue of products, one rule text for each of
 * three shops, and two past orders. Catalogue and rules are made once when the module loads, while
 * the orders are made on each call, dated back from the `now` passed in. Orders copy name,
 * picture, shop and price from the catalogue, so their product ids must exist there.
 */
import { samplePicture } from '../system/pictures'
import { day, timeText } from '../time'
import { RuleType } from '@/services/terms'

const product = (id: number, companyId: number, productName: string, integral: number, price: number, picture: string, remark: string) => {
  // The words become separate arguments, in the same order for both pictures: 'butter bento-box
  // egg' gives three of them.
  const parts = picture.split(' ')
  return {
    id,
    companyId,
    productName,
    integral,
    /** What it costs in shops, in cents. */
    price,
    photos: samplePicture('product', ...parts),
    photosDetail: samplePicture('detail', ...parts),
    remark,
    sort: id,
    status: 1,
    invalid: 0,
  }
}

/** What members get for their points. */
export const pointProducts = [
  product(901, 101, '红油火锅底料一袋', 60, 2800, 'peach hot-pepper onion garlic', '牛油现炒，一袋煮一锅，冷藏可放三个月。'),
  product(902, 101, '鸡翅木筷子十双', 30, 1250, 'rose chopsticks steaming-bowl leafy-green', '无漆无蜡，越用越亮。'),
  product(903, 101, '手工陶瓷蘸料碟四只', 100, 5900, 'sky bowl-with-spoon leafy-green garlic', '釉下彩，可进洗碗机。'),
  product(904, 101, '黄铜小火锅', 1800, 32800, 'butter shallow-pan-of-food hot-pepper tomato', '匠人手打，两人刚好。'),
  product(911, 102, '高山绿茶50克', 80, 4500, 'mint teacup-without-handle leafy-green', '清明前采，冷泡热泡都好。'),
  product(912, 102, '随行茶杯', 120, 6900, 'sky cup-with-straw lemon', '双层玻璃，带滤网。'),
  product(981, 108, '保温便当盒', 90, 4900, 'butter bento-box egg', '两层，可微波。'),
]

/** What a shop says about it, as markup. */
export const pointRules = [101, 102, 108].map(companyId => ({
  type: RuleType.points,
  companyId,
  content: '<p>消费和充值得来的积分可以兑换本店的商品，一经兑换不退还积分。</p><p>商品包邮，下单后两天内寄出。</p>',
}))

/** What 林小鹿 has swapped her points for. */
export const samplePointOrders = (now: Date) =>
  [
    { id: 2, productid: 902, status: 6, days: 2 },
    { id: 1, productid: 903, status: 2, days: 40 },
  ].map(({ days, productid, ...order }) => {
    // The cents are dropped as `_`, because an order's `price` is in points: product 902 gives 30,
    // not 1250. An id that the catalogue lacks throws here.
    const { price: _, companyId, productName, photos, integral } = pointProducts.find(({ id }) => id === productid)!
    // Computed once, since the digits of this text also make up `payno`.
    const paytime = timeText(new Date(now.getTime() - days * day))
    return {
      ...order,
      payno: `J${paytime.replace(/\D/g, '')}00${order.id}`,
      memberid: 501,
      companyid: companyId,
      productid,
      productname: productName,
      productimage: photos,
      price: integral,
      number: 1,
      paytime,
      remarks: '',
      linkman: '林小鹿',
      mobile: '13800132046',
      deliveryid: 501,
      addr: '广东省深圳市南山区 文心五路33号海岸城购物中心1203',
    }
  })
