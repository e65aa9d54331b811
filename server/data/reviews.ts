/*
 * Turns fixed texts, looked up by product name, into review rows for the products of
 * `sampleTrade`, with a shop's answer as a row of its own that points to its review. The number of
 * rows so far serves as the counter for ids, order numbers, reviewers and ages, so answers move it
 * on as well.
 */
import type { ProductComment } from '@/services/order/reviews'
import { timeText } from '../time'
import type { sampleTrade } from './products'
import type { UserRow } from './users'

export interface ReviewRow extends ProductComment {
  companyId: number
  createDate: string
}

/**
 * To give an answer without a picture, the third place must hold `false`.
 */
type Said = [stars: number, content: string, withPicture?: boolean, shopAnswers?: string]
/**
 * Keys must equal the product names exactly; a key that matches none is passed over silently.
 */
const said: Record<string, Said[]> = {
  '鲜切牛肉双人火锅套餐（含锅底、蘸料、酸梅汤两杯）': [
    [5, '牛肉是当面切的，涮十秒刚好。两个人吃到撑，还抽到一个小红包。', true, '谢谢喜欢，吊龙每天下午四点到货，那时最鲜。'],
    [5, '锅底香但不燥，酸梅汤可以续杯。'],
    [3, '味道不错，周六晚上等位等了四十分钟。', false, '抱歉让您久等，周末建议先打电话订位。'],
    [4, '适合下班后两个人来，停车两小时免费。'],
  ],
  '现煮桂花乌龙奶茶（大杯，少糖可选）': [
    [5, '桂花味很自然，三分糖刚好。', true],
    [4, '出杯快，就是冰有点多，下次选少冰。'],
    [2, '送到的时候洒了一点。', false, '已经为您补发，封口机也换了新的。'],
  ],
  手工荠菜猪肉水饺30只: [
    [5, '皮薄馅大，带回家煮也不破。', true],
    [5, '老味道，阿婆还多送了蒜泥。'],
  ],
  麻辣小龙虾三斤装: [
    [5, '虾线处理得干净，配的啤酒是冰的。', true],
    [4, '辣度够，三斤四个人吃有点少。'],
  ],
  咖喱牛腩饭: [[4, '牛腩炖得软，米饭可以免费加。']],
}

type Trade = ReturnType<typeof sampleTrade>
export function sampleReviews({ products, periods, shops }: Trade, users: UserRow[], now: Date): ReviewRow[] {
  const reviews: ReviewRow[] = []
  // Ids count from 1, so right after a call `reviews.length` is the id of the row just added.
  const add = (review: Omit<ReviewRow, 'id' | 'createDate'>, hoursAgo: number) =>
    reviews.push({ ...review, id: reviews.length + 1, createDate: timeText(new Date(now.getTime() - hoursAgo * 3600_000)) })

  for (const { id, companyId, productName, photos, spellList } of products) {
    const { companyName } = shops.find(shop => shop.id === companyId)!
    // Every product needs its shop and period, even one without reviews, or this throws.
    const { sid } = periods.find(({ gid }) => gid === spellList[0].id)!
    for (const [productEvaluate, content, withPicture, answer] of said[productName] ?? []) {
      const user = users[reviews.length % users.length]
      // Each earlier row makes a review 31 hours younger: the first is 700 hours old, one after
      // two rows 638. From 23 earlier rows on, the time would lie after `now`.
      const hoursAgo = 700 - reviews.length * 31
      const review = {
        parentId: 0,
        companyId,
        mallProductId: String(id),
        mallProductName: productName,
        orderId: `S${202600000 + reviews.length}`,
        spellGroupPeriodsId: sid,
        userId: user.id,
        nickname: user.contact,
        headerImg: user.headerImg,
        anonymous: Number(productEvaluate < 4),
        content,
        note: productName,
        pic: withPicture ? photos : '',
        havePic: Number(Boolean(withPicture)),
        productEvaluate,
        productCompliance: productEvaluate,
        logisticsEvaluate: 5,
        serviceAttitude: 5,
        redCnt: 1,
        redAmount: 1.2,
        productCnt: 0,
      }
      add(review, hoursAgo)
      const ofShop = { userId: 0, nickname: companyName, headerImg: '', anonymous: 0, pic: '', havePic: 0, redCnt: 0, redAmount: 0 }
      // Must follow the `add` of the review, whose id `reviews.length` now is. The answer keeps
      // product, order and stars, but takes the shop's name and comes three hours later.
      if (answer) add({ ...review, ...ofShop, parentId: reviews.length, content: answer }, hoursAgo - 3)
    }
  }
  return reviews
}
