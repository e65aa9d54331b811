import { createHash } from 'node:crypto'
import { accountOperations } from './account'
import { addressOperations } from './addresses'
import { billOperations } from './bills'
import { checkoutOperations } from './checkout'
import { coinExchangeOperations } from './coinExchange'
import { commanderOperations } from './commanders'
import { couponOperations } from './coupons'
import { earningOperations } from './earnings'
import { groupBuyOperations } from './groupBuy'
import { loginOperations } from './login'
import { lotteryOperations } from './lotteries'
import { lotteryCodeOperations } from './lotteryCodes'
import { type Asked, type Operation, refuse } from './operation'
import { memberProfileOperations } from './memberProfiles'
import { memberOperations } from './members'
import { memberProgrammeOperations } from './memberProgramme'
import { merchantProductOperations } from './merchantProducts'
import { orderingOperations } from './ordering'
import { orderOperations } from './orders'
import { paymentOperations } from './payments'
import { pointsMallOperations } from './pointsMall'
import { productOperations } from './product'
import { promoterOperations } from './promoters'
import { rankingOperations } from './rankings'
import { reviewOperations } from './reviews'
import { riderOperations } from './riders'
import { sharingOperations } from './sharing'
import { sellerOrderOperations } from './sellerOrders'
import { shopOperations } from './shop'
import { shopListOperations } from './shopLists'
import { systemOperations } from './system'
import { uploadOperations } from './upload'
import { walletOperations } from './wallet'
import { writeOffOperations } from './writeOff'

const operations = Object.entries({
  ...systemOperations,
  ...loginOperations,
  ...accountOperations,
  ...shopOperations,
  ...shopListOperations,
  ...productOperations,
  ...groupBuyOperations,
  ...couponOperations,
  ...orderOperations,
  ...orderingOperations,
  ...rankingOperations,
  ...reviewOperations,
  ...riderOperations,
  ...commanderOperations,
  ...earningOperations,
  ...addressOperations,
  ...billOperations,
  ...checkoutOperations,
  ...coinExchangeOperations,
  ...uploadOperations,
  ...sharingOperations,
  ...lotteryCodeOperations,
  ...lotteryOperations,
  ...memberOperations,
  ...memberProfileOperations,
  ...memberProgrammeOperations,
  ...merchantProductOperations,
  ...paymentOperations,
  ...promoterOperations,
  ...pointsMallOperations,
  ...walletOperations,
  ...writeOffOperations,
  ...sellerOrderOperations,
})
const restOperations = operations
  .filter(([key]) => key.includes(' '))
  .map(([key, operation]) => ({ operation, address: new RegExp(`^${key.replace(/:(\w+)/g, '(?<$1>[^/]+)')}$`) }))
const clsOperations = new Map(operations.filter(([key]) => !key.includes(' ')))

type Params = Asked['params']
/** One of the two protocols: how it finds an operation and what it calls success and refusal. */
interface Protocol {
  find: (path: string, params: Params, method?: string) => { operation: Operation; params: Params }
  done: (data: unknown) => object
  refused: (message: string, status: number) => object
}

export const restProtocol: Protocol = {
  find(path, params, method) {
    for (const { operation, address } of restOperations) {
      const found = address.exec(`${method} ${path}`)
      if (found) return { operation, params: { ...params, ...found.groups } }
    }
    return refuse(`没有接口 ${method} ${path}`, 404)
  },
  done: data => ({ code: 0, msg: '', data }),
  refused: (msg, status) => ({ code: status === 401 ? '401' : 500, msg, data: null }),
}

export const clsProtocol = (signKey: string): Protocol => ({
  find(endpoint, params) {
    const { cls = '', action } = params
    const operation = clsOperations.get(`${cls}/${action}`)
    const home = /^(product|shoppingSource)_/.test(cls) ? 'mall' : 'webAPI'
    if (!operation || endpoint !== home) return refuse(`没有接口 ${endpoint} ${cls}/${action}`)
    checkSignature(operation, params, signKey)
    return { operation, params }
  },
  done: data => ({ rspCode: 0, rspMsg: '', data }),
  refused: (rspMsg, status) => ({ rspCode: -1, rspMsg, data: null, ...(status === 401 && { code: '401' }) }),
})

/** Phones don't all have the same time. */
const minutesOfSkew = 10

/** The client signs the plain text and encodes the values on the way, so the text is put together again from what was decoded. */
function checkSignature({ signed = ['appId', 'timestamp'] }: Operation, params: Params, signKey: string) {
  const names = ['cls', 'action', ...signed.filter(name => !name.endsWith('?') || name.slice(0, -1) in params)].map(name =>
    name.replace('?', ''),
  )
  const text = names.map(name => `${name}=${params[name]}`).join('&')
  const signature = createHash('md5').update(`${text}&key=${signKey}`).digest('hex')
  if (signature !== params.sign) refuse(`签名错误，应依次签 ${names.join()}`)
  // What was overheard once is worth nothing later.
  const age = Math.abs(Date.now() / 1000 - Number(params.timestamp))
  if (!(age < minutesOfSkew * 60)) refuse('请求已失效，请校准手机时间')
}
