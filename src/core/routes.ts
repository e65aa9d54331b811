import type { RouteMeta } from 'vue-router'
import type { Role } from './requestClient'

declare module 'vue-router' {
  interface RouteMeta {
    /** The page stays alive when it is left and is shown again with its data and place. */
    keepAlive?: boolean
    /** The tab bar stands under the page. */
    tarber?: boolean
    /** Who may enter: somebody who is logged in as all of these. */
    roles?: Role[]
  }
}

/**
 * Every screen by its folder. "*" marks those that stay alive, "!" those for users: guests log in first. The back office is for merchants who
 * are logged in as users, too. A screen's name is its path and its file: /shoplist is pages/shops/shoplist.vue. What differs stands below.
 */
const screens = {
  'pages/home': `
    *mysy *mysyold search *!chihuopaihang *!pinkewang xinrenqu entermall newPeopleSmackerGroup
  `,
  'pages/shops': `
    *shoplist *lifeList shopSortList *!collecTion
  `,
  'pages/groupbuy': `
    spxiangq spxiangqs *!myspelling !pintuan groupMembers *productGWList productGWDetail sharingSpell mtsfx
  `,
  'pages/order': `
    *!extPayOrder *!toddxq *commentlist !commentadd commentview !payforlist *!myList wxpay payResult
  `,
  'pages/account': `
    wanfajieshaoDetail mymine *!mycoupon !recaddrmanage !recaddedit !myService *myAddrList *!myAddrAllList *myAddrEdit *denglu wxlogin
    *wxBind downapp wxCallback authorizeReturn
  `,
  'pages/location': `
    map switchcity selMapAddr shopMap toNavigation toDress takeOutMap
  `,
  'pages/lottery': `
    *bendishuo *lotteryList *!dpshopmall *shoppinggive *kuaipinqu *!choudajiang !choujiang !zhongjiangjilu *zhongjiangxq
    zhongjiangpx
  `,
  'pages/wallet': `
    chongzhihuidan *!remaining !rechangelist !rechangedetail !withdrawallist !rechargeDetail !exchange *!exchangeRecord
    *!exchangeRecharge *!exchangeRecordDetail !billdatalist !groupredEnvelope !groupredEnvelopeDetail !groupredEnvelopetf
    !groupredEnvelopetfDetail tixianstate !rechargestate *!walletV2Bills
  `,
  'pages/commander': `
    !shopPublicize !shopPublicizeReg !shopPublicizeList *headgwlist *!regcommander chengzhangguize *regchighlevel regchighlevelall
    inviteFriends inviteDetail !returnCommission !returnCommissionDetail !headCommission !headCommissionDetail whenHead copartner
  `,
  'pages/member': `
    !mbrScoreList !mbrRegister mbrDetail !mbrCardDetail !mbrPay !mbrRecharge !mbrRechargeList *!mbrConsumeList !mbrConsumeDetail
    *scoreShop !scoreProduct !scorePayfor *!scoreOrderList scoreOrderDetail
  `,
  'merchant/desk': `
    admindl storeindex managePlatIndex
  `,
  'merchant/writeoff': `
    *writeoff writeoffManual scanerpage
  `,
  'merchant/orders': `
    *orderManage *giftManage
  `,
  'merchant/members': `
    memberManage *memberList memberFunSet memberScoreRecharge *memberLevel memberView memberEdit memberRecordList memberLevelEdit
    memberLevelUpRule memberLevelNDA
  `,
  'merchant/products': `
    productManage *productList productEdit *productSort productTasteListAdd productTasteAdd productIngrsListAdd
    productIngrsLabelEdit productIngrsTmpList productIngrsTmpEdit productIngrsTmpLabelEdit productIngrsEdit editProduct
  `,
  'merchant/shop': `
    storeSetup *staffManage staffDetail *staffRankManage staffRankDetail
  `,
  'merchant/money': `
    storeWithdraw qzWithdrawal storeWithDrawStat WithdrawalComponent *withdrawalRecord withdrawalRecordApp withdrawalDetail
    financeManage financeDetail finRecharge finSurety financeManageYSIndex *finYSAccountList *finYSAccountMonthDetail *finYSBlockedList
    *finYSBlockedMonthDetail finYSBillDetail *pfinanceManage *merchantFinance *agentFinance
  `,
  'merchant/applications': `
    *storeJoin *storeJoinStatList storeJoinNotice storeJoinInfo storeJoinVerify sepAplyWXIndex wxJJStep01_apply
    wxJJStep02_storeType wxJJStep03_storeData wxJJStep04_sure wxJJStep05_result wxJJStep06_edit wxJJData_blinfo wxJJData_legalIDinfo
    wxJJData_settleAccount wxJJData_settleASelOBank wxJJData_storeinfo wxJJData_other wxJJData_supABizAuth wxJJData_supAIDinfo
    wxJJData_superAdmin sepAplyYSIndex ysJJData_main ysJJData_stat
  `,
  'pages/content': `
    !tousujianyi *!tousujianyiList wanfajieshaoList mcommonViewContentap sysrule intellecTual ys about ceshi ceshitwo mtt downindex
    openwithwx *scrdMain *wcpContentList *wcpContentDBList wcpContentView wcpSortContentView *wcpSortContentList wcpSubmitInfo
    wcpSysDescribe wcpSysService *wcpSPContentList wcpSPContent *mytest
  `,
}

/** In the back office, yet not for its merchants: applicants have no shop yet, and the platform has operators. */
const otherRoles: [Role[], names: string][] = [
  [[], 'admindl managePlatIndex scanerpage wxJJStep04_sure'],
  [['personal'], 'storeJoin storeJoinStatList storeJoinNotice storeJoinInfo storeJoinVerify'],
  [['platform'], 'pfinanceManage merchantFinance agentFinance'],
]
function rolesOf(name: string, isInOffice: boolean, isForUsers: boolean): Role[] {
  if (isInOffice) return otherRoles.find(([, names]) => names.split(' ').includes(name))?.[0] ?? ['merchant', 'personal']
  return isForUsers ? ['personal'] : []
}

const tabs = ['mysy', 'shoplist', 'mymine']
const paths: Record<string, string> = {
  mysy: '/',
  spxiangqs: '/spxiangq/:gid',
  mcommonViewContentap: '/commonViewContent',
  walletV2Bills: '/wallet-v2/bills',
}
/** Two addresses of the same page. */
const files: Record<string, string> = {
  spxiangqs: 'spxiangq',
  mcommonViewContentap: 'commonViewContent',
  finYSBlockedMonthDetail: 'finYSAccountMonthDetail',
}
/** Routes whose parameters reach the page as its properties. */
const withProps = ['extPayOrder', 'toddxq', 'lifeList']

export interface Screen {
  path: string
  name: string
  /** The file of the page below src, without its ending. */
  file: string
  props?: boolean
  redirect?: string
  meta?: RouteMeta
  children?: Screen[]
}

const walletPage = (path: string, name: string): Screen => ({ path, name, file: `pages/wallet/${name}` })

const wallet: Screen = {
  path: '/wallet-v2',
  name: 'walletV2Home',
  file: 'pages/wallet/walletV2Home',
  redirect: '/wallet-v2/wallet',
  meta: { roles: ['personal'] },
  children: [
    walletPage('wallet', 'walletV2Wallet'),
    walletPage('mall', 'walletV2Mall'),
    walletPage('withdraw', 'walletV2Withdraw'),
    walletPage('recharge', 'walletV2Recharge'),
    walletPage('withdrawals', 'walletV2Withdrawals'),
    walletPage('marketing-rewards', 'walletV2MarketingRewards'),
  ],
}

function screen(folder: string, marked: string): Screen {
  const name = marked.replace(/[*!]/g, '')
  return {
    path: paths[name] ?? `/${name}`,
    name,
    file: `${folder}/${files[name] ?? name}`,
    props: withProps.includes(name),
    meta: {
      keepAlive: marked.startsWith('*'),
      tarber: tabs.includes(name),
      roles: rolesOf(name, folder.startsWith('merchant'), marked.includes('!')),
    },
  }
}

/** Old links to what is a zone of draws by now. */
const hotDraws: Screen = { path: '/remenpt', name: 'remenpt', file: '', redirect: '/kuaipinqu?lp=3' }

export const routes: Screen[] = [
  ...Object.entries(screens).flatMap(([folder, names]) =>
    names
      .trim()
      .split(/\s+/)
      .map(name => screen(folder, name)),
  ),
  wallet,
  hotDraws,
]
