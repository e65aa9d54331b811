import { clsCall, dataOf } from '@/core/answer'

/** What Douyin's app needs to publish a video, signed by the server. `video_path` is encoded. */
interface SignedShare {
  client_key: string
  share_id: string
  timestamp: string | number
  nonce_str: string
  signature: string
  video_path: string
}
/** For the video of a shop. */
export const getDouyinShareData = clsCall('getDouyinShareData', {
  cls: 'main_douyinNew',
  action: 'getDouYinSign',
  label: '抖音分享',
  before: ['companyId', 'userId'],
  answer: dataOf<Partial<SignedShare> | null>(),
})
/** For the video that a user is to share next. */
export const getDouyinShareData2 = clsCall('getDouyinShareData2', {
  cls: 'main_douyinNew',
  action: 'ckShareVideoSign',
  label: '抖音分享',
  answer: dataOf<Partial<SignedShare> | null>(),
})

/** Whether the server has seen the user's share yet. */
export const getDYSendReturnDataInfo = clsCall('getDYSendReturnDataInfo', {
  cls: 'main_douyin',
  action: 'ckShareStatus',
  label: '获取抖音转发反馈信息',
  answer: dataOf<{ resultMap?: unknown[] } | null>(),
})
