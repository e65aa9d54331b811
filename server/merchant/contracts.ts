import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Asked } from '../operation'
import { type AccountApplication, onDesk } from '../rows/applications'
import { send, standInPage } from '../send'
import type { State } from '../state'

/** Where the contract of an account is signed. Empty while there is none, or once that is done. */
export const contractLink = ({ contract }: AccountApplication, { site = '' }: Asked) => contract && `${site}spell/contracts/${contract}`

/** Yinsheng is checking the contract. */
export const signed = 21

/** In the place of the page of WeChat or Yinsheng. */
export function answerContract(req: IncomingMessage, res: ServerResponse, contract: string, state: State) {
  const { wxApplications, ysApplications, shops } = state
  const application = [...wxApplications, ...ysApplications].find(application => contract && application.contract === contract)
  const isSigned = application && req.method === 'POST'
  if (isSigned) {
    Object.assign(application, { contract: '', ...onDesk() })
    const shop = shops.find(({ id }) => id === application.companyId)
    if (shop && 'status' in application) shop.ysMerchantApplyStatus = signed
  }
  const button = '<form method="post"><button style="font:inherit;padding:10px 20px">确认签约</button></form>'
  const question = `<p>请确认由您本人签署支付服务合同。</p>${button}`
  const text = isSigned ? '<p>签约成功，请返回商家后台查看进度。</p>' : application ? question : '<p>没有待签约的合同。</p>'
  send(req, res, 200, { 'content-type': 'text/html; charset=utf-8' }, standInPage('支付签约', text))
}
