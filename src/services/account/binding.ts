/*
 * Binds a WeChat user to an account, writes the server's verdict to the error log and hands the
 * answer on unchanged.
 */
import { clsCall, dataOf, ownCall } from '@/core/answer'
import { ask } from '@/core/ask'
import { setErrorLogMsg } from '@/core/errorLog'
import type { Value } from '@/core/query'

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
    // A success is logged with an empty message, a refusal with its own. Other failures carry no
    // verdict and are not logged here.
    if (!failure || failure.refused)
      setErrorLogMsg(`微信绑定 wechatBindUser 结果：${failure?.message ?? ''}`, `调用参数：${binding.userId} - ${binding.unionid}`, false)
    return answer
  },
)
