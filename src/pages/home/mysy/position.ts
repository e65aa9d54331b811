import { shallowRef } from 'vue'
import type { LocatedPlace } from '@/core/location'
import { mayLocateUser } from '@/core/startUp'

const question = {
  title: '还不知道您在哪里',
  message: '开启定位权限后, 禾木集为您精准推荐附近的抽奖商品 (由近到远)',
  cancelButtonText: '拒绝',
  confirmButtonText: '允许',
}
/** Milliseconds that a list waits for the position. */
const patience = 500

async function locate(): Promise<LocatedPlace | undefined> {
  const { getClientLocation } = await import('@/components/phone/location')
  return new Promise(resolve => void getClientLocation(resolve, () => resolve(undefined), patience, question))
}

/** Where the user is, if he wants that to be known. `late` hears of a position for which nobody has waited any longer. */
export function useUserPosition(late: () => unknown) {
  const userPosition = shallowRef<LocatedPlace>()

  /** Once found the position serves for the whole run. */
  async function getUserLoction(): Promise<LocatedPlace | undefined> {
    if (userPosition.value || !mayLocateUser()) return userPosition.value
    let isLate = false
    const located = locate().then(place => {
      userPosition.value ??= place
      if (place && isLate) late()
    })
    await Promise.race([located, new Promise(resolve => setTimeout(resolve, patience))])
    isLate = true
    return userPosition.value
  }

  return getUserLoction
}
