/*
 * Turns the sample menus into shops, product types, products and open periods that refer to each
 * other by id. `sampleTrade` drives it: for each category `productOf` makes the products with
 * their setups, then come the details, and at the end the gifts and periods. Ids are derived from
 * positions in the growing arrays, so the order of the steps decides them, and a dish put in early
 * shifts the ids of those after it.
 */
import { known } from '../rows/known'
import {
  type Period,
  plainClass,
  plainGrade,
  plainProduct,
  plainSetup,
  platformOffer,
  platformTerms,
  type Product,
  type ProductClass,
  type SpellSetup,
} from '../rows/products'
import { samplePicture } from '../system/pictures'
import { endOfPeriod } from '../time'
import { broughtDishes, broughtFrom, type Dish, drawnDishes, goodsForFew, roomDishes, samples, tableCharges } from './samples'
import { platformId, type ShopRow, shopRow, shopTypes } from './shops'
import { detailsMaker } from './specs'
import { writeOffTypeOf } from '@/services/terms'

const typeRow = (id: number, companyId: number, productTypeName: string, sort: number, photo = ''): ProductClass => ({
  ...plainClass,
  id,
  companyId,
  productTypeName,
  sort,
  photo,
})
const promoted = 2

/** A product with its one setup. Its details come later: they need the product. */
function productOf([name, price, before, offer, picture, remark = '']: Dish, at: number, shop: ShopRow, category: ProductClass): Product {
  // Expects a tone and at least two things. The close-up swaps the first two things, so that the
  // two detail pictures differ.
  const [tone, thing, second, ...others] = picture.split(' ')
  const [view, closeUp] = [samplePicture('detail', tone, thing, second, ...others), samplePicture('detail', tone, second, thing, ...others)]
  const id = 20001 + at
  // The fields after the spread win over the offer's. Grade ids leave room for ten per product:
  // the one at index 2 has 8021 to 8030. `sold` spreads the shop's count: 1400 gives 1000 at index
  // 4 and 583 at index 5.
  const setup: SpellSetup = {
    ...known({ ...plainSetup, ...platformOffer }, offer),
    id: 3001 + at,
    productId: id,
    companyId: shop.id,
    invalid: 0,
    markList: [],
    spellGradeList: (offer.spellGradeList ?? []).map((grade, i) => ({
      ...plainGrade,
      ...grade,
      id: 8001 + at * 10 + i,
      spellId: 3001 + at,
    })),
    writeOffType: writeOffTypeOf(shop.shopType),
    writeOffDay: 180,
    postponeDay: 3,
    sold: Math.round(shop.ccnt / (1.4 + (at % 4))),
  }
  // The same offer feeds product and setup, each over its own defaults. In `address` the letter
  // comes from the category and the number from the place among all products: sort 2 and index 11
  // give B012. The category's sort must be at least 1, or there is no letter.
  return {
    ...known({ ...plainProduct, ...platformTerms }, offer),
    id,
    companyId: shop.id,
    invalid: 0,
    productName: name,
    productTypeId: String(category.id),
    sort: at + 1,
    /** What the kitchen calls it. */
    address: `${'ABCDEFGHIJ'[(category.sort - 1) % 10]}${String(at + 1).padStart(3, '0')}`,
    introductory: remark,
    remark,
    price: before,
    aprice: price,
    photos: `${samplePicture('product', tone, thing, second, ...others)},${closeUp}`,
    detailPhotos: `${view},${closeUp}`,
    detailList: [],
    spellList: [setup],
  }
}

/** The period that is open. There were others before. */
const openPeriod = ({ id: gid, totalNum, sold }: SpellSetup, at: number, now: Date): Period => ({
  sid: 50001 + at,
  gid,
  psid: 0,
  cnt: 0,
  wincnt: 0,
  pstatus: 0,
  maxdate: '',
  mbfg: 0,
  mbId: 0,
  profit: 0,
  gstatus: 0,
  periods: totalNum && 1 + Math.floor(sold / totalNum / 10),
  endDate: endOfPeriod(now, 2 + (at % 5)),
})

/** All shops with their product types and products. Periods end some days after `now`. */
export function sampleTrade(now: Date) {
  const shops = samples.map(shopRow)
  const productTypes = shopTypes.map(({ id, name, icon, sort }) => typeRow(id, platformId, name, sort, icon))
  const products: Product[] = []
  const detailsOf = detailsMaker()
  const offer = (shop: ShopRow, menu: Record<string, Dish[]>) =>
    Object.entries(menu).forEach(([name, dishes], sort) => {
      // The first dish decides `takeOut` for the whole category, so a category must not be empty.
      const [[, , , { takeOut = 0 }]] = dishes
      const category = { ...typeRow(101 + productTypes.length, shop.id, name, sort + 1), takeOut }
      productTypes.push(category)
      for (const dish of dishes) {
        const product = productOf(dish, products.length, shop, category)
        // `detailsOf` gets the product before it is in the list. The copy still shares its setup
        // object with the original.
        products.push({ ...product, detailList: detailsOf(product, shop) })
      }
    })
  samples.forEach(({ menu }, i) => offer(shops[i], menu))
  for (const shop of shops.filter(({ coverChargeSwitch }) => coverChargeSwitch)) offer(shop, { 茶位: tableCharges })
  offer(shops[0], { 送到家: broughtDishes })
  // Counts just the products added so far: a shop needs two with a `totalNum` above 0 to get this
  // type. The groups offered below don't count towards it.
  for (const { id } of shops)
    if (products.filter(({ companyId, spellList: [setup] }) => companyId === id && setup.totalNum > 0).length > 1)
      productTypes.push({ ...typeRow(101 + productTypes.length, id, '下单抽奖', 0), show: promoted })

  offer(shops.at(-1)!, { 一起拼: goodsForFew })
  for (const shop of shops) if (drawnDishes[shop.companyName]) offer(shop, { 一起拼: drawnDishes[shop.companyName] })
  for (const shop of shops) if (broughtFrom[shop.companyName]) offer(shop, { 送到家: broughtFrom[shop.companyName] })
  for (const shop of shops.filter(({ coverChargeSwitch }) => coverChargeSwitch)) offer(shop, { 包间: roomDishes })
  // Finds the first type of that name, and the platform's types stand first. A missing name makes
  // the assignments below throw.
  const typeOf = (name: string) => productTypes.find(({ productTypeName }) => productTypeName === name)!
  // Only who has a code takes part in the draws of this type.
  typeOf('火锅').lottery = 1
  typeOf('包间').show = 1
  typeOf('水果生鲜').imgs = samplePicture('strip', 'mint', '当季的最好吃', '现挑现切', 'watermelon', 'strawberry')
  // Gifts are given by product name; a name that matches no product becomes 0. This has to wait
  // until all products are in, as a gift may stand further down the list than what it comes with.
  const gidOf = (name: string) => products.find(({ productName }) => productName === name)?.spellList[0].id ?? 0
  for (const product of products) {
    const [setup] = product.spellList
    Object.assign(setup, { spell_gift_id: gidOf(setup.depict) })
    Object.assign(product, { spell_product_gift_id: gidOf(product.pdepict) })
  }
  // Period and product share their index. With a `totalNum` of 10 and 583 sold it is period 6; a
  // `totalNum` of 0 stays 0 and is not divided by.
  const periods = products.map(({ spellList: [setup] }, at) => openPeriod(setup, at, now))
  return { shops, shopTypes: structuredClone(shopTypes), productTypes, products, periods }
}
