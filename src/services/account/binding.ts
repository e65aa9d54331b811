import { clsCall, dataOf, ownCall, restCall, wholeBody } from '@/core/answer'
import { ask } from '@/core/ask'
import { setErrorLogMsg } from '@/core/errorLog'
import type { Value } from '@/core/query'

// ---- Accounts and sharing ----

const bindWechat = clsCall('wechatBindUser', {
  cls: 'main_user',
  action: 'AppWxbd',
  label: '用户绑定微信',
  before: ['unionid', 'userId', 'openid'],
  answer: dataOf<unknown>(),
})
export const wechatBindUser = ownCall(
  'wechatBindUser',
  async (binding: { unionid: string; userId: number; openid: string } & Readonly<Record<string, Value | undefined>>) => {
    const answer = await ask(bindWechat, binding)
    const { failure } = answer
    if (!failure || failure.refused)
      setErrorLogMsg(`微信绑定 wechatBindUser 结果：${failure?.message ?? ''}`, `调用参数：${binding.userId} - ${binding.unionid}`, false)
    return answer
  },
)

/** Whether the server has seen the user's share yet. */
export const getDYSendReturnDataInfo = clsCall('getDYSendReturnDataInfo', {
  cls: 'main_douyin',
  action: 'ckShareStatus',
  label: '获取抖音转发反馈信息',
  answer: dataOf<{ resultMap?: unknown[] } | null>(),
})

export const getShareWechatMomentsDataInfo = clsCall('getShareWechatMomentsDataInfo', {
  cls: 'main_wxPengYouQuan',
  action: 'getPYQData',
  label: '获取朋友圈转发信息',
  before: ['companyId'],
  answer: dataOf<{ title?: string; subtitle?: string; link?: string; photos?: string } | null>(),
})

export const addVisitorBWFingerInfo = restCall('addVisitorBWFingerInfo', {
  path: 'stat/add',
  label: '添加访客浏览器指纹码',
  answer: wholeBody<object>(),
})

/** A QR code drawn by the server. `ermcontent` is what it says, `w` and `h` are its size. */
export const createORCodeImg = clsCall('createORCodeImg', {
  cls: 'main_WXQRCode',
  action: 'getEWMPicture',
  label: '生成二维码',
  between: ['userId'],
  answer: dataOf<{ imageAddress: string }>(),
})
