import type { Visit } from '@/components/frame/visit'
import { toastFailure } from '@/core/ask'
import { getSysImgUrl } from '@/core/pictures'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'
import type { GWUserRankRow } from '@/services/commander/commanderLevels'

/** A commander, as others see him. */
export type GWCommanderCard = ReturnType<typeof cardOf>
const cardOf = ({ userId, contact, headerImg, hrank, opens }: GWUserRankRow) => ({
  userId,
  contact,
  headerImg,
  hrank,
  opens,
  rankImgUrl: rankPicture(hrank),
})

/** The badge of a rank, if it has one. */
export const rankPicture = (rank: number) => ([1, 2, 3, 4].includes(rank) ? getSysImgUrl(`/lmv_upload/images/gwcommander0${rank}.png`) : '')

/** Finds the commander, or tells why not. */
export async function findCommander({ ask }: Pick<Visit, 'ask'>, userId: number): Promise<GWCommanderCard | undefined> {
  const { data: ranks, failure } = await ask(AppCommon.getUserGWCommanderRank, { userId })
  if (failure) return void toastFailure(failure, '获取用户团长级别失败！')
  if (!ranks.length) return void toast('暂无用户团长级别信息！')
  const held = ranks.find(({ isnext }) => isnext === 1)
  return held && cardOf(held)
}

const ranks = [
  { name: '团长', colour: '#F0CFA8' },
  { name: '老团长', colour: '#D5DADF' },
  { name: '金牌团长', colour: '#F6C659' },
  { name: '王牌团长', colour: '#3B3B3B' },
]
/** The name of a rank, and the background of its tag. */
export const rankTag = (rank: number): (typeof ranks)[number] | undefined => ranks[rank - 1]
