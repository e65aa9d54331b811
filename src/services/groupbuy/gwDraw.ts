import { clsCall, ownCall, wholeBody } from '@/core/answer'
import { ask } from '@/core/ask'
import { setErrorLogMsg } from '@/core/errorLog'
import { type Value, wireExtra } from '@/core/query'

type Drawn = Readonly<Record<string, Value | undefined>>

/** The client asks for a draw that is due, so that nobody waits for the server's own round. */
export const setGWPrizeResult = clsCall('setGWPrizeResult', {
  cls: 'product_spell',
  action: 'spellonopen',
  label: '开奖处理',
  answer: wholeBody<object>(),
})
/** Pays the money that a draw has brought. */
export const setGWPrizeCashBackResult = clsCall('setGWPrizeCashBackResult', {
  cls: 'product_spell',
  action: 'spellcancelorred',
  label: '开奖红包发放处理',
  answer: wholeBody<object>(),
})
/** Draws, and pays what that has brought. */
export const drawAndPay = ownCall('setGWPrizeResult', async (drawn: Drawn) => {
  const answer = await ask(setGWPrizeResult, drawn)
  return answer.failure ? answer : ask(setGWPrizeCashBackResult, drawn)
})

const drawAtOnce = clsCall('setGWSoonPrizeResult', {
  cls: 'product_spell',
  action: 'spellimmedopen',
  label: '立即开奖处理',
  answer: wholeBody<object>(),
})
export const setGWSoonPrizeResult = ownCall('setGWSoonPrizeResult', async (drawn: Drawn) => {
  const answer = await ask(drawAtOnce, drawn)
  setErrorLogMsg(`即时开奖调用接口（${answer.failure?.refused === false ? '失败' : '成功'}）`, wireExtra(drawn), false)
  return answer
})
