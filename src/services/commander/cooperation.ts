import { clsCall, ownCall, wholeBody } from '@/core/answer'
import { ask } from '@/core/ask'
import { store } from '@/core/store'

/** Somebody who wants to work with the platform: `type` 0 supplies goods, 1 leads a city, 2 a channel, 3 a shop. */
interface CooperationInfo {
  /** Province, city and district, joined by "/". */
  addr: string
  mobile: string
  contact: string
  /** Only suppliers name it. */
  companyName?: string
  type: number
  /** 0 for a guest. */
  userId: number
}

const save = clsCall('saveCooperationInfo', {
  cls: 'main_cooperationInfo',
  action: 'saveCooperationInfo',
  label: '提交合作资料',
  before: ['userId', 'xcxAppId'],
  answer: wholeBody<object>(),
})
export const saveCooperationInfo = ownCall('saveCooperationInfo', ({ userId, type, ...applicant }: CooperationInfo) => {
  const datajson = JSON.stringify({ ...applicant, companyId: '-7', id: 0, type, userId })
  return ask(save, { userId, xcxAppId: store.sidebar.wxId, datajson })
})
