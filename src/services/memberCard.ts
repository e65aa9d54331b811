import { kept } from '@/core/storage'
import { toast } from '@/core/toast'
import { getDBColDecimal, getDBColInt, getDBColIntDecimal } from '@/core/values'
import { getMbrInfoSingle, getMbrLevel, type MemberLevel, type ShopMbrInfo } from './member'

/** A card with its level, as screens show it: money in yuan, a discount of 9.5 takes 5 % off. */
export interface ShopMbrCard extends ShopMbrInfo {
  leveInfo: MemberLevel | null
}

async function levelOf({ memberLevelId }: ShopMbrInfo): Promise<MemberLevel | null> {
  const level = memberLevelId ? (await getMbrLevel(memberLevelId)).data.data : null
  return (
    level && {
      ...level,
      requiredAmount: getDBColIntDecimal(level.requiredAmount, 2),
      discount: getDBColDecimal(getDBColInt(level.discount) / 10, 1),
    }
  )
}

/** The card of a person (`memberId`) at a shop, or nothing. It is kept until another one is asked for, or its owner has paid with it. */
export async function getCurShopMbrInfo(companyId: number, memberId: number): Promise<ShopMbrCard | null> {
  const last = kept.shopMbrInfo.read()
  if (last && Number(last.companyId) === Number(companyId) && Number(last.memberId) === Number(memberId)) return last

  const answer = await getMbrInfoSingle(companyId, memberId, 0).catch(() => null)
  if (!answer) return null
  const { code, data } = answer.data
  if (Number(code) !== 0 || !data) {
    kept.shopMbrInfo.remove()
    return null
  }
  const card = { ...data, balance: getDBColIntDecimal(data.balance, 2), points: getDBColInt(data.points), leveInfo: null }
  try {
    const complete = { ...card, leveInfo: await levelOf(data) }
    kept.shopMbrInfo.write(complete)
    return complete
  } catch {
    return card
  }
}

/** Fills a field of the page with the card. */
export async function setPageShopMbrInfo<Field extends string>(
  page: { [K in Field]: ShopMbrCard | null },
  companyId: number,
  memberId: number,
  field: Field,
) {
  const card = await getCurShopMbrInfo(companyId, memberId)
  if (card) page[field] = card
  else toast('获取会员信息失败！')
}
