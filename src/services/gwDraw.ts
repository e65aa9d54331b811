import { answerOf, callBack, clsCall, type Page, wholeBody } from '@/core/answer'
import { setErrorLogMsg } from '@/core/errorLog'
import { type Extra, wireExtra } from '@/core/query'

/** The client asks for a draw that is due, so that nobody waits for the server's own round. */
const draw = clsCall('setGWPrizeResult', {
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

/** With tag 99 the prizes are paid as well, and the page is told how that went. */
export async function setGWPrizeResult(page: Page<'dowithSetGWPrizeResult', object> | null, parameters: Extra, tag: number) {
  const drawn = await answerOf(draw, parameters, tag)
  const answer = drawn[1] === 1 && tag === 99 ? await answerOf(setGWPrizeCashBackResult, parameters, tag) : drawn
  callBack(page, 'dowithSetGWPrizeResult', ...answer)
}

const drawAtOnce = clsCall('setGWSoonPrizeResult', {
  cls: 'product_spell',
  action: 'spellimmedopen',
  label: '立即开奖处理',
  answer: wholeBody<object>(),
})
export async function setGWSoonPrizeResult(page: Page<'dowithSetGWSoonPrizeResult', object> | null, parameters: Extra, tag: number) {
  const answer = await answerOf(drawAtOnce, parameters, tag)
  const [, status, message] = answer
  setErrorLogMsg(`即时开奖调用接口（${status === 0 ? '失败' : '成功'}）`, status === 0 ? message : wireExtra(parameters), false)
  callBack(page, 'dowithSetGWSoonPrizeResult', ...answer)
}
