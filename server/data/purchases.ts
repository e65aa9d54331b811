import type { ShopRow } from './shops'
import type { UserRow } from './users'

/** What a user has spent at a shop, and the red envelopes that it has brought him. */
export interface Purchase {
  userId: number
  companyId: number
  date: Date
  amount: number
  red: number
}

const months = 15

/** The time before the first order that the server keeps: nobody looks into these purchases, they only count. */
export function pastPurchases(users: UserRow[], shops: ShopRow[], now: Date): Purchase[] {
  const purchases: Purchase[] = []
  for (let month = 1; month <= months; month++)
    users.forEach(({ id: userId }, person) => {
      for (let time = (person * 5 + month * 3) % 6; time > 0; time--) {
        const chance = (person * 37 + month * 23 + time * 61) % 100
        const date = new Date(now.getFullYear(), now.getMonth() - month, 1 + (chance % 28), 19)
        const { id: companyId } = shops[(person + time * (time % 2)) % shops.length]
        purchases.push({ userId, companyId, date, amount: 18 + chance * 2.5, red: chance % 3 ? 0 : chance / 10 })
      }
    })
  return purchases
}
