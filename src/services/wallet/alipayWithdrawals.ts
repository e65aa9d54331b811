import { answered, ownCall, wholeBody } from '@/core/answer'
import { store } from '@/core/store'
import { alipayPayout, askPayServer, isNotRefused } from './providers'

/** What the Alipay app takes to tell who its user is (`auth`). */
export const alipayAuthInfo = ownCall('alipayAuthInfo', () => {
  const target_id = `${Math.floor(Date.now() / 1000)}${Math.round(Math.random() * 1000)}`
  const asked = askPayServer('alipayAuthInfo', { target_id, pid: store.sidebar.wdAlipayPid })
  return answered(asked, wholeBody<{ auth?: string }>(), isNotRefused)
})

export const getalipaywithdraw = alipayPayout('getalipaywithdraw', 'alipaywithdraw')
