import { samplePicture } from '../system/pictures'
import { broughtDishes, type Dish, goodsForFew, samples, tableCharges } from './samples'
import { platformId, type ShopRow, shopRow, shopTypes } from './shops'
import { endOfPeriod } from '../time'
import { noOffer } from './offers'

const typeRow = (id: number, companyId: number, productTypeName: string, sort: number, photo = '') => ({
  id,
  companyId,
  productTypeName,
  sort,
  photo,
  imgs: '',
  parentId: 0,
  lottery: 0,
  show: 0,
  isShop: 0,
  typeId: 1,
})
/** Not on the menu. */
const hidden = 1
export type ProductTypeRow = ReturnType<typeof typeRow>

export type ProductRow = ReturnType<typeof productRow>
/** A product with the period that is open for it, as the group-buy queries answer it. */
function productRow(
  [name, price, before, offer, picture, remark = '']: Dish,
  index: number,
  shop: ShopRow,
  category: ProductTypeRow,
  now: Date,
) {
  const terms = { ...noOffer, ...offer }
  const [tone, thing, second, ...others] = picture.split(' ')
  const [view, closeUp] = [samplePicture('detail', tone, thing, second, ...others), samplePicture('detail', tone, second, thing, ...others)]
  const sent = shop.shopType !== 4
  const ccnt = Math.round(shop.ccnt / (1.4 + (index % 4)))
  return {
    ...terms,
    id: 20001 + index,
    productId: 20001 + index,
    gid: 3001 + index,
    pid: 20001 + index,
    sid: 50001 + index,
    psid: 0,
    companyId: shop.id,
    companyName: shop.companyName,
    companyPId: platformId,
    business: shop.business,
    /** What the kitchen calls it. */
    goodsCode: `${'ABCDEFGHIJ'[(category.sort - 1) % 10]}${String(index + 1).padStart(3, '0')}`,
    productName: name,
    productTypeId: `${category.id},${shop.typeId}`,
    introductory: remark,
    remark,
    photos: `${samplePicture('product', tone, thing, second, ...others)},${closeUp}`,
    detailPhotos: `${view},${closeUp}`,
    price: before,
    spellprice: price,
    spellGroupPrice: price,
    ccnt,
    cnt: 0,
    wincnt: 0,
    periods: terms.totalNum && 1 + Math.floor(ccnt / terms.totalNum / 10),
    pstatus: 0,
    sstatus: 0,
    productStatus: 0,
    endDate: endOfPeriod(now, 2 + (index % 5)),
    /** When its draw was. */
    maxdate: '',
    write_off_type: Number(shop.shopType === 4),
    write_off_day: 14,
    freeze_money_day: 7,
    mbfg: 0,
    mbId: 0,
    /** 1: commanders can open cases of their own for it, and share its profit. */
    regimental: Number([0, 1, 3].includes(terms.type)),
    regimental_profit: terms.type === 3 ? 0 : Math.round(price * 15) / 100,
    /** What the commander gets whose case it is. */
    profit: 0,
    /** 1: it is in the mall for members. */
    member_mall_switch: Number(sent),
    recommend: 0,
    mold: 0,
    sort: index,
    // For those who read the rows as they come.
    bigRedNum: terms.lotteryNum,
    allCouponMoney: terms.big_red_money || terms.gradeRedPacket / 100,
  }
}

/** All shops with their product types and products. Periods end some days after `now`. */
export function sampleTrade(now: Date) {
  const shops = samples.map(shopRow)
  const productTypes = shopTypes.map(({ id, name, icon, sort }) => typeRow(id, platformId, name, sort, icon))
  const products: ProductRow[] = []
  const offer = (shop: ShopRow, menu: Record<string, Dish[]>) =>
    Object.entries(menu).forEach(([name, dishes], sort) => {
      const category = typeRow(101 + productTypes.length, shop.id, name, sort + 1)
      productTypes.push(category)
      for (const dish of dishes) products.push(productRow(dish, products.length, shop, category, now))
    })
  samples.forEach(({ menu }, i) => {
    offer(shops[i], menu)
    shops[i].finalMaxRedMoney = Math.max(
      ...products.filter(row => row.companyId === shops[i].id && row.mark !== 3).map(row => row.big_red_money),
    )
  })
  for (const shop of shops.filter(({ coverChargeSwitch }) => coverChargeSwitch)) {
    offer(shop, { 茶位: tableCharges })
    productTypes.at(-1)!.show = hidden
  }
  offer(shops[0], { 送到家: broughtDishes })
  for (const shop of shops) {
    const drawn = products.filter(({ companyId, totalNum }) => companyId === shop.id && totalNum > 0)
    if (drawn.length < 2) continue
    const promoted = { ...typeRow(101 + productTypes.length, shop.id, '下单抽奖', 0), show: 2 }
    productTypes.push(promoted)
    for (const row of drawn) row.productTypeId += `,${promoted.id}`
  }

  offer(shops.at(-1)!, { 一起拼: goodsForFew })
  const typeOf = (name: string) => productTypes.find(({ productTypeName }) => productTypeName === name)!
  // Its products are drawn among those who have a code.
  typeOf('火锅').lottery = 1
  typeOf('水果生鲜').imgs = samplePicture('strip', 'mint', '当季的最好吃', '产地直发，坏了包赔', 'watermelon', 'strawberry')
  const gidOf = (name: string) => products.find(({ productName }) => productName === name)?.gid ?? 0
  for (const row of products) Object.assign(row, { spell_gift_id: gidOf(row.depict), spell_product_gift_id: gidOf(row.pdepict) })
  return { shops, shopTypes: structuredClone(shopTypes), productTypes, products }
}
