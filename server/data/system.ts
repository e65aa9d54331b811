import type { WithdrawMethod } from '@/core/store/types'
import type { SysParam } from '@/core/sysParams'
import type { SysPagePop } from '@/services/home/notices'
import { RuleType } from '@/services/terms'
import { samplePicture } from '../system/pictures'
import { pointRules } from './points'
import type { Product } from '../rows/products'
import { rewardRemarks } from './promoters'
import { platformId } from './shops'

const withdrawTypes: WithdrawMethod[] = [
  { name: '微信', type: 0, default: 1, enabled: 1, way: 'wx', image: '/images/h_wxfx_1.png' },
  { name: '支付宝', type: 1, default: 0, enabled: 1, way: 'zfb', image: '/images/qzyappzfblogo.svg' },
]
const parameters = {
  version: '1.0.0',
  applyRCCTag: 0,
  curMapType: 0,
  curAMapAccount: { key: 'local', securitykey: 'local' },
  isUseSelfSildeVerifyPop: 1,
  isOpenGWGroup: 1,
  wxPayMode: 1,
  payAPI: 2,
  loginTypeList: { wxLogin: 1, mbLogin: 1, qqLogin: 0, iosLogin: 0 },
  withdrawTypeList: withdrawTypes,
}
export const systemParameters: SysParam[] = Object.entries(parameters).map(([param, value]) => ({
  param,
  remarks: typeof value === 'object' ? JSON.stringify(value) : String(value),
}))

const drawRules =
  '<p>下单并支付后自动参加本期抽奖，不另收费。即时开奖的商品付款后马上开奖，其他商品满员或到期时开奖，结果在订单里公布。用充值免单额度付款的，不参与抽奖。</p><p>抽奖商品不退单。</p>'
const bigPrizes =
  '<p>领取大奖需转发视频。红包和购物币开奖后先放进您的钱包，再请您转发视频；由门店手动发放的暂不到账，请到店找服务员，门店确认后放进钱包。</p>'

const rules: Record<number, string> = {
  [RuleType.compliance]: '<p>平台依法登记经营。商家入驻时提交营业执照和经营者的身份证明，审核通过后才能开店。</p>',
  [RuleType.privacy]:
    '<h3>我们收集什么</h3><p>登录时的手机号、下单时的收货信息，以及您同意后的位置。位置用来按距离排列门店、填写外卖地址和导航。</p><h3>您可以做什么</h3><p>在“我的—设置”里查看、更正、删除您的信息，或注销账号。</p>',
  [RuleType.licences]:
    '<p>平台的营业执照和增值电信业务经营许可证：</p><p><img src="/preview/images/business_license.png"></p><p><img src="/preview/images/z_shi_cqian.png"></p>',
  [RuleType.draws]: `${drawRules}${bigPrizes}`,
  [RuleType.newcomers]: '<p>新人抽奖每单限购一份，大多只限还没在平台下过单的账号。需要先绑定微信的，下单时会提示。</p>',
  [RuleType.invitations]:
    '<p>好友通过您的链接、海报或二维码登录，就记在您的名下。</p><p>好友的第一单完成后，您得到订单金额1%的返佣；团长按级别得2%至5%。返佣自动到账，可以提现；订单退款的，不计返佣。</p>',
  [RuleType.protection]: '<p>商家没有按约定提供商品或服务的，请先联系门店退款。没有解决的，请在“我的—投诉与建议”里告诉我们。</p>',
  [RuleType.lotteries]:
    '<p>到了开奖时间，系统在每个奖项写明的名次里随机抽取中奖用户，每人每期最多中一次。</p><p>现金和购物币自动到账；商品请在7日内选择收货地址，逾期按默认地址发货。</p>',
  [RuleType.coins]: '<p>购物币一枚抵一元，付款时可以直接使用，没有使用期限，不能提现。</p>',
  [RuleType.posters]: '<p>把海报或链接发给好友。好友登录后下的第一单完成时，您得到一份返佣。</p>',
  [RuleType.userAgreement]:
    '<h3>账号</h3><p>一个手机号对应一个账号，请勿转借他人。</p><h3>交易</h3><p>您与商家之间成立买卖合同，平台提供信息、支付和抽奖服务。</p>',
  [RuleType.growth]:
    '<h3>怎样成为团长</h3><p>在平台购物满100元，打开团长页面就成为团长。</p><h3>怎样升级</h3><p>购物费用、开奖团数、年开奖销售金额和拉新人数都达到下一级的要求时，打开团长页面就升级，一次升一级。</p><h3>升级有什么好处</h3><p>可以同时建更多的团，每团返利和拉新返佣的比例也更高。</p>',
  [RuleType.drawsAtShop]: `${drawRules}<p>到店商品和实物奖品凭订单里的核销码领取。核销码过期后不能再用，也不会自动退款，请在到期前使用。</p>${bigPrizes}`,
  [RuleType.about]: '<p>发现身边的好店，和朋友一起拼优惠、拼红包、拼快乐。</p>',
  25: `<p>大红包由本期一位买家抽得，其余买家各得一份小红包。</p>${bigPrizes}`,
  [RuleType.withdrawable]: '<p>顾客已经消费的订单，结算金额随时可以提现。还没有核销或送达的订单先冻结，完成后转为可提现。</p>',
  27: '<p>保证金在店铺退出平台、结清全部订单后退还。</p>',
  [RuleType.withdrawal]: '<p>提现0.3元起，每日最高200元，免收服务费。微信零钱和支付宝余额即时到账。</p>',
  [RuleType.recharged]: '<p>会员在本店每次储值的金额之和，不含赠送的金额。</p>',
  [RuleType.spent]: '<p>会员用储值在本店消费的金额之和，退款的不计。</p>',
  [RuleType.levels]:
    '<p>银卡：新会员默认等级，无门槛，无优惠。</p><p>金卡：累计充值达到500元，可享受整单9折。</p><p>黑金卡：累计充值+消费达到3000元，可享受整单8.5折，赠送500积分。</p>',
  [RuleType.firstLevel]: '<p>顾客第一次成为本店会员时从默认等级开始，之后按累计充值或消费自动升级。每家门店只有一个默认等级。</p>',
  [RuleType.arrival]: '<p>银行每笔收取1元手续费。银行卡提现一般两小时内到账，夜间和节假日可能延迟。退回的款项会回到账户余额。</p>',
  28: '<p>保证金低于约定金额时请在七日内补足，以免影响收款。</p>',
}
/** What members agree to when they store value at a shop. */
const storingValue =
  '<p>储值金额只能在本店消费，不能提现或转让。</p><p>赠送金额与储值金额一并使用；用储值付款的订单退款时，退回您的储值。</p><p>储值送的免单额度用于一笔订单，不能和优惠券同时使用。</p>'

export const ruleTexts = [
  ...Object.entries(rules).map(([type, content]) => ({ type: Number(type), companyId: platformId, content })),
  ...[101, 102, 108].map(companyId => ({ type: RuleType.storedValue, companyId, content: storingValue })),
  ...rewardRemarks,
  ...pointRules,
]

const bannerRow = (id: number, urltype: number, url: string, img: string) => ({
  id,
  urltype,
  url,
  /** 1: a page of the app. */
  urlStatus: 1,
  status: 0,
  apply: 0,
  companyId: platformId,
  img,
})
const banner = (id: number, url: string, ...picture: string[]) => bannerRow(id, 29, url, samplePicture('banner', ...picture))
/** One for each of some placements. */
const strips = (placements: number[], ...picture: string[]) =>
  placements.map(urltype => bannerRow(urltype, urltype, '', samplePicture('strip', ...picture)))
/** What the phone app shows when it is opened for the first time. */
const guidePage = (id: number, ...picture: string[]) => bannerRow(id, 11, '', samplePicture('guide', ...picture))

/** What friends are invited with. The code of who invites them comes onto it later. */
const poster = (id: number, ...picture: string[]) => bannerRow(id, 9, '', samplePicture('poster', '', ...picture))

/** Where the strip on a product's page leads: how that kind of group buy goes. */
const guides = [15, 16, 17, 28, 30, 38, 39, 40, 41, 42].map(placement =>
  bannerRow(
    placement,
    placement,
    '/wanfajieshaoList',
    samplePicture('strip', 'butter', '怎么买，怎么抽', '三步看懂', 'red-envelope', 'coin'),
  ),
)

export const banners = [
  banner(1, '/lifeList?id=101', 'night', '周末火锅节', '满8人开奖，人人有红包', 'pot-of-food', 'red-envelope', 'leafy-green'),
  banner(2, '/lifeList?id=102', 'mint', '下午三点，喝一杯', '现煮奶茶，付款就开奖', 'bubble-tea', 'lemon', 'mango'),
  banner(3, '/lifeList?id=105', 'sky', '小龙虾上岸了', '三斤装送两瓶啤酒', 'lobster', 'beer-mug', 'lemon'),
  guidePage(11, '身边好店', '附近的门店，近的在前', 'peach', 'pot-of-food', 'cut-of-meat', 'leafy-green'),
  guidePage(12, '购物送抽奖', '满员就开奖，人人有奖', 'butter', 'red-envelope', 'coin', 'party-popper'),
  guidePage(13, '到店就能用', '出示核销码，当场享用', 'mint', 'bubble-tea', 'lemon', 'mango'),
  poster(91, '和我一起拼', '满员就开奖，人人有奖', 'butter', 'red-envelope', 'coin', 'party-popper'),
  poster(92, '请你吃火锅', '鲜切牛肉，现炒锅底', 'peach', 'pot-of-food', 'cut-of-meat', 'leafy-green'),
  poster(93, '下午茶我请', '现煮奶茶，付款就开奖', 'mint', 'bubble-tea', 'lemon', 'mango'),
  ...strips([5], 'peach', '大家都在拼', '满员就开奖，人人有奖', 'shopping-bags', 'red-envelope'),
  ...strips([4], 'rose', '第一次来，先尝个鲜', '新人价，每单一份', 'red-envelope', 'party-popper'),
  ...strips([8, 24, 27], 'peach', '人少开奖快', '没抽中退费，还有红包', 'red-envelope', 'coin'),
  ...strips([10, 14, 18], 'mint', '好东西一起拼', '产地直发，满员就开奖', 'shopping-bags', 'watermelon'),
  ...strips([26], 'rose', '开奖了没有', '满员就开奖，没抽中退款', 'party-popper', 'red-envelope'),
  ...strips([25, 31, 32, 33, 34, 36], 'butter', '红包自动到账', '可以提现，也可以直接付款', 'red-envelope', 'coin'),
  ...strips([35], 'rose', '付款别忘了用券', '先为您选好一张，也可以换', 'admission-tickets', 'shopping-bags'),
  // The second of these was taken down.
  ...[0, -1].map((status, at) => ({
    ...bannerRow(130 + at, 13, '', samplePicture('strip', 'butter', '买就送，换购物币', '今天买的，20元起就能换', 'coin', 'shopping-bags')),
    status,
  })),
  ...guides,
  ...strips([37], 'mint', '开门迎客', '今天的订单和核销都在这里', 'convenience-store', 'bell'),
]

/** Lies on the card of a product. */
const advertisement = (id: number, gid: number, ...picture: string[]) => ({
  id,
  type: 9,
  companyId: platformId,
  spellSetId: String(gid),
  sort: 1,
  invalid: 0,
  photos: samplePicture('strip', ...picture),
})

/** What users read before they invite others: to a group buy, or to that of a commander. */
const invitation = (id: number, type: number, content: string) => ({ id, type, companyId: platformId, content, sort: 1, invalid: 0 })

/** Pops up on a page, and can lead to another one. */
const greeting = (id: number, type: number, title: string, picture: string, page = '') => ({
  id,
  type,
  companyId: platformId,
  title,
  photos: samplePicture('detail', ...picture.split(' ')),
  page,
  sort: 1,
  invalid: 0,
})

/** Notices that pop up on a page, and one that lies on a product. */
export const samplePagePops = (products: Product[]): Partial<SysPagePop>[] => [
  invitation(12, 12, '新朋友通过您的链接登录，第一单完成后，您得到一份返佣，直接放进钱包。'),
  advertisement(
    9,
    products.find(({ productName }) => productName === '芋泥波波鲜奶')!.spellList[0].id,
    'butter',
    '新朋友第一杯',
    '满5人就开奖',
    'teacup-without-handle',
    'red-envelope',
  ),
  invitation(13, 13, '好友下单时填自己的收货地址，他的商品直接寄给他。'),
  invitation(14, 14, '好友下单，也得到同样的赠品。'),
  invitation(20, 20, '好友在您的团里下单，开奖后您得到返利，过了退货期放进钱包。'),
  {
    id: 21,
    /** Above the wallet. */
    type: 21,
    companyId: platformId,
    content: '节假日提现照常办理，微信零钱和支付宝余额即时到账。',
    sort: 1,
    invalid: 0,
  },
  {
    id: 1,
    /** For users who have just registered. */
    type: 1,
    companyId: platformId,
    title: '新人红包',
    photos: samplePicture('banner', 'night', '新人红包5元', '已放进钱包，去新人专区', 'red-envelope', 'coin', 'party-popper'),
    sort: 1,
    invalid: 0,
  },
  {
    id: 2,
    /** On the home page. */
    type: 22,
    companyId: platformId,
    title: '第一次来，有机会免单',
    photos: samplePicture('product', 'mint', 'tropical-drink', 'lemon', 'red-envelope', 'leafy-green', 'ice'),
    page: '/lifeList?id=102',
    sort: 1,
    invalid: 0,
  },
  // On the user's own page, for a draw that he has not looked at yet: he got goods, money or both.
  ...[
    { id: 5, type: 2, title: '抽中商品了', photos: ['抽中商品了', '快来看看是什么', 'wrapped-gift', 'party-popper'] },
    { id: 6, type: 3, title: '抽中红包了', photos: ['抽中红包了', '快来看看是多少', 'red-envelope', 'party-popper'] },
    { id: 7, type: 4, title: '抽中商品和红包了', photos: ['抽中商品和红包了', '快来看看', 'wrapped-gift', 'red-envelope'] },
  ].map(notice => ({ ...notice, photos: samplePicture('strip', 'night', ...notice.photos), companyId: platformId, sort: 1, invalid: 0 })),
  // There for guests; in the zones of pairs and of newcomers, and where one of the buyers has his money back.
  greeting(30, 7, '登录领5元新人红包', 'butter red-envelope coin party-popper', '/denglu'),
  greeting(31, 5, '两人团开奖快，团长来开一个', 'peach people-holding-hands red-envelope coin', '/regcommander'),
  greeting(32, 6, '带新朋友来，他下单您得返佣', 'rose wrapped-gift coin red-envelope', '/inviteFriends'),
  greeting(33, 10, '商品人人都有，还有机会免单', 'mint tropical-drink bento-box red-envelope'),
  // On the old home page: its guide, and what has come to the user.
  greeting(34, 15, '先挑一个团，人满就开奖', 'sky shopping-bags red-envelope balloon'),
  greeting(35, 16, '结果在“我的团”里看', 'butter wrapped-gift party-popper coin'),
  greeting(36, 17, '活动抽奖，您中奖了', 'rose party-popper wrapped-gift coin', '/zhongjiangjilu'),
  greeting(37, 18, '会员礼券到了，下单就能用', 'peach admission-tickets wrapped-gift coin', '/mycoupon'),
  greeting(38, 19, '商城送您一张券', 'mint admission-tickets shopping-bags coin', '/mycoupon'),
  // A shop says what its tables cost besides.
  { ...greeting(39, 24, '茶位每人5元，纸巾1元可以不要', 'mint teapot teacup-without-handle roll-of-paper'), companyId: 107 },
  // Before a product is passed on: one with a draw, one that is used at the shop.
  ...[
    { id: 3, type: 12, content: '<p>本期满员前，好友下单就和您同一期开奖。买几份，就有几次抽奖机会。</p>' },
    { id: 4, type: 23, content: '<p>分享前请告诉好友门店的地址和营业时间，到店商品在那里核销。</p>' },
  ].map(notice => ({ ...notice, companyId: platformId, sort: 1, invalid: 0 })),
]
