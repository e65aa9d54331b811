/*
 * Gathers the operations of the imported families into one list when the module loads, and offers
 * two protocols to reach them. A key with a space, such as 'GET product/offline/product', belongs
 * to the REST protocol; one without, such as 'product_goodtype/QueryTypes', to the cls protocol.
 * Either finds an operation together with its params, and wraps data or a refusal in its own
 * envelope. The cls protocol also checks a signature before it hands the operation over.
 */
import { createHash } from 'node:crypto'
import { accountOperations } from './account/account'
import { addressOperations } from './account/addresses'
import { bankOperations } from './merchant/banks'
import { billOperations } from './wallet/bills'
import { cityOperations } from './location/cities'
import { coinExchangeOperations } from './wallet/coinExchange'
import { coinOperations } from './wallet/coins'
import { commanderOperations } from './commander/commanders'
import { contentOperations } from './content/content'
import { couponOperations } from './order/coupons'
import { earningOperations } from './commander/earnings'
import { entryOperations } from './merchant/entries'
import { fundOperations } from './merchant/funds'
import { groupBuyOperations } from './groupbuy/groupBuy'
import { loginOperations } from './account/login'
import { lotteryOperations } from './lottery/lotteries'
import { lotteryCodeOperations } from './lottery/lotteryCodes'
import { type Asked, type Operation, type Operations, refuse } from './operation'
import { memberCardOperations } from './merchant/memberCards'
import { memberProfileOperations } from './member/profiles'
import { memberOperations } from './member/members'
import { memberRechargeOperations } from './member/recharges'
import { memberProgrammeOperations } from './merchant/memberProgramme'
import { merchantProductOperations } from './merchant/merchantProducts'
import { productClassOperations } from './merchant/productClasses'
import { productDetailOperations } from './merchant/productDetails'
import { productSetupOperations } from './merchant/productSetups'
import { specTemplateOperations } from './merchant/specTemplates'
import { noticeOperations } from './home/notices'
import { orderingOperations } from './order/ordering'
import { logisticsOperations } from './order/logistics'
import { orderOperations } from './order/orders'
import { paymentOperations } from './order/payments'
import { photoReadingOperations } from './merchant/photoReading'
import { platformFinanceOperations } from './merchant/platformFinance'
import { pointsMallOperations } from './member/pointsMall'
import { printerOperations } from './merchant/printers'
import { productOperations } from './groupbuy/product'
import { promoterOperations } from './commander/promoters'
import { rankingOperations } from './home/rankings'
import { refundOperations } from './merchant/refunds'
import { reviewOperations } from './order/reviews'
import { riderOperations } from './order/riders'
import { sharingOperations } from './groupbuy/sharing'
import { shopSharingOperations } from './shops/shopSharing'
import { drawnPictureOperations } from './system/drawnPictures'
import { sellerOrderOperations } from './merchant/sellerOrders'
import { shopGoodsOperations } from './shops/shopGoods'
import { shopRecordOperations } from './merchant/shopRecords'
import { shopOrderOperations } from './merchant/shopOrders'
import { shopStatisticsOperations } from './merchant/shopStatistics'
import { shopOperations } from './shops/shop'
import { shopListOperations } from './shops/shopLists'
import { shopRechargeOperations } from './merchant/recharges'
import { shopMoneyOperations } from './merchant/shopMoney'
import { shopWithdrawalOperations } from './merchant/withdrawals'
import { staffOperations } from './merchant/staff'
import { systemOperations } from './system/system'
import { uploadOperations } from './system/upload'
import { walletOperations } from './wallet/wallet'
import { writeOffOperations } from './merchant/writeOff'
import { wxApplicationOperations } from './merchant/wxApplications'
import { ysApplicationOperations } from './merchant/ysApplications'

/** Refuses an operation that is declared twice: nobody would notice that the second answer is never given. */
export function joined(families: Operations[]) {
  const operations = families.flatMap(family => Object.entries(family))
  // The name of a path parameter tells nothing apart: 'GET a/:id' and 'GET a/:name' both become
  // 'GET a/:' and count as the same address.
  const addresses = operations.map(([key]) => key.replace(/:\w+/g, ':'))
  // indexOf gives the first place of an address, so what stays here is the second and any later
  // declaration, and the error names those.
  const twice = operations.filter((_, at) => addresses.indexOf(addresses[at]) !== at)
  if (twice.length) throw new Error(`Declared twice: ${twice.map(([key]) => key).join()}`)
  return operations
}

/**
 * This runs on import, so a key declared twice keeps the module from loading. The order matters
 * only where REST paths overlap, since the first fit is taken there.
 */
const operations = joined([
  systemOperations,
  contentOperations,
  noticeOperations,
  loginOperations,
  accountOperations,
  shopOperations,
  shopListOperations,
  shopGoodsOperations,
  cityOperations,
  productOperations,
  groupBuyOperations,
  couponOperations,
  logisticsOperations,
  orderOperations,
  orderingOperations,
  rankingOperations,
  reviewOperations,
  riderOperations,
  commanderOperations,
  earningOperations,
  addressOperations,
  billOperations,
  coinExchangeOperations,
  coinOperations,
  uploadOperations,
  sharingOperations,
  shopSharingOperations,
  drawnPictureOperations,
  lotteryCodeOperations,
  lotteryOperations,
  memberOperations,
  memberProfileOperations,
  memberCardOperations,
  memberRechargeOperations,
  memberProgrammeOperations,
  merchantProductOperations,
  productClassOperations,
  productDetailOperations,
  productSetupOperations,
  specTemplateOperations,
  paymentOperations,
  promoterOperations,
  pointsMallOperations,
  walletOperations,
  writeOffOperations,
  sellerOrderOperations,
  shopOrderOperations,
  printerOperations,
  shopStatisticsOperations,
  staffOperations,
  shopRecordOperations,
  refundOperations,
  fundOperations,
  shopWithdrawalOperations,
  shopRechargeOperations,
  shopMoneyOperations,
  platformFinanceOperations,
  entryOperations,
  photoReadingOperations,
  bankOperations,
  wxApplicationOperations,
  ysApplicationOperations,
])
/**
 * A parameter becomes a named group that holds one segment of the path: 'GET a/:id' fits 'GET a/7'
 * with id '7', but not 'GET a/7/b'.
 */
const restOperations = operations
  .filter(([key]) => key.includes(' '))
  .map(([key, operation]) => ({ operation, address: new RegExp(`^${key.replace(/:(\w+)/g, '(?<$1>[^/]+)')}$`) }))
/**
 * These keys have no parameters, so they are looked up whole.
 */
const clsOperations = new Map(operations.filter(([key]) => !key.includes(' ')))

type Params = Asked['params']
/** One of the two protocols: how it finds an operation and what it calls success and refusal. */
interface Protocol {
  /**
   * The params that come back are the ones to answer with; they may hold more than was passed in.
   * Only REST needs the method.
   */
  find: (path: string, params: Params, method?: string) => { operation: Operation; params: Params }
  done: (data: unknown) => object
  refused: (message: string, status: number, path: string) => object
}

/** Operations that know but one no, 500: who asks them takes any other number for a yes, even if no data come with it. */
const by500 = [
  'get$|oss/',
  'order/|takeout/delivery/detail|app/pay/(refund|withdraw)',
  'app/productDetail/query|companyMsg/updateRefundPhone',
  'member/level/list|rewardrecord/|user/wallet/',
]
/**
 * The parts are tried at the start of the path, which comes without its method. They fit as
 * prefixes, except 'get$', which fits only the whole path 'get'.
 */
const knowsOnly500 = new RegExp(`^(${by500.join('|')})`)
/** All others have a number for each kind of refusal. The same words always come with the same one. */
const refusals = [1, 400, 501, 601]

export const restProtocol: Protocol = {
  find(path, params, method) {
    // 'a/:id' would also fit 'a/list', and joined doesn't see that as a double. The fixed path has
    // to be declared first.
    for (const { operation, address } of restOperations) {
      const found = address.exec(`${method} ${path}`)
      // Values from the path win over params of the same name.
      if (found) return { operation, params: { ...params, ...found.groups } }
    }
    return refuse(`没有接口 ${method} ${path}`, 404)
  },
  done: data => ({ code: 0, msg: '', data }),
  refused(msg, status, path) {
    // The length of the message picks the number, so it stays the same from call to call: six
    // characters give 6 % 4 = 2 and so 501, eight give 0 and so 1.
    const code = knowsOnly500.test(path) ? 500 : refusals[msg.length % refusals.length]
    // A 401 goes before both other choices and is sent as text, while the other codes are numbers.
    return { code: status === 401 ? '401' : code, msg, data: null }
  },
}

export const clsProtocol = (signKey: string): Protocol => ({
  find(endpoint, params) {
    const { cls = '', action } = params
    const operation = clsOperations.get(`${cls}/${action}`)
    // The endpoint has to suit the cls: 'product_goodtype' is answered at 'mall' only, and a cls
    // with neither prefix at 'webAPI' only. A known operation asked for at the other endpoint is
    // refused like an unknown one.
    const home = /^(product|shoppingSource)_/.test(cls) ? 'mall' : 'webAPI'
    if (!operation || endpoint !== home) return refuse(`没有接口 ${endpoint} ${cls}/${action}`)
    // Has to come before the return: it gives no result and stops a bad request only because
    // refuse doesn't come back.
    checkSignature(operation, params, signKey)
    return { operation, params }
  },
  done: data => ({ rspCode: 0, rspMsg: '', data }),
  // Each refusal has the rspCode -1. A 401 adds a code of its own; for any other status the spread
  // of false adds nothing.
  refused: (rspMsg, status) => ({ rspCode: -1, rspMsg, data: null, ...(status === 401 && { code: '401' }) }),
})

/** Phones don't all have the same time. */
const minutesOfSkew = 10

/** The client signs the plain text and encodes the values on the way, so the text is put together again from what was decoded. */
function checkSignature({ signed = ['appId', 'timestamp'] }: Operation, params: Params, signKey: string) {
  // A name that ends in '?' is optional: 'userId?' is signed as userId if the request has that
  // field and left out if not. A name without the mark is always signed, and if its field is
  // missing the text holds 'undefined' for it.
  const names = ['cls', 'action', ...signed.filter(name => !name.endsWith('?') || name.slice(0, -1) in params)].map(name =>
    name.replace('?', ''),
  )
  // Order is part of the signature: cls, action, then the names as the operation lists them. By
  // default that is cls=…&action=…&appId=…&timestamp=…, with &key=… put after it for the digest.
  const text = names.map(name => `${name}=${params[name]}`).join('&')
  const signature = createHash('md5').update(`${text}&key=${signKey}`).digest('hex')
  // The digest is in lower-case hex and has to match letter for letter. The refusal lists the
  // names in the order in which they were expected.
  if (signature !== params.sign) refuse(`签名错误，应依次签 ${names.join()}`)
  // What was overheard once is worth nothing later.
  const age = Math.abs(Date.now() / 1000 - Number(params.timestamp))
  // The timestamp counts in seconds, and a clock may be less than 600 of them ahead or behind.
  // Written as "not less than" because a missing or unreadable timestamp gives NaN, which fails
  // every comparison and so is refused too; age >= 600 would let it pass.
  if (!(age < minutesOfSkew * 60)) refuse('请求已失效，请校准手机时间')
}
