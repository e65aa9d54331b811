/*
 * Holds a tab's menu as plain data: titled sections whose entries name an icon, a route path and
 * perhaps a query. Both imports are types only, so the list loads neither the router nor the icon
 * table at run time.
 */
import type { LocationQueryRaw } from 'vue-router'
import type { iconTable } from '@/components/media/iconTable'

export interface MineEntry {
  title: string
  /**
   * Has to be a key of iconTable, so a misspelt or removed icon fails to compile.
   */
  icon: keyof typeof iconTable
  path: string
  /**
   * Numbers become text in the address: the page reads `id: 0` back as '0'.
   */
  query?: LocationQueryRaw
  /** A guest is sent to log in first. */
  needLogin?: boolean
}
export interface MineEntries {
  title: string
  entries: MineEntry[]
  /** What stands at the right of the title. */
  all?: Omit<MineEntry, 'icon'>
}

/**
 * Gives an order entry all but its icon. The title is used twice, as the label and in the query:
 * orders('待支付', 0) leads to /myList with id 0 and title 待支付. The link to all orders is written
 * out, since its label 全部订单 differs from the title 全部 in its query.
 */
const orders = (title: string, id: number) => ({ title, path: '/myList', query: { id, title } })

/** Where the "我的" tab leads. */
export const sections: MineEntries[] = [
  {
    title: '我的订单',
    all: { title: '全部订单', path: '/myList', query: { id: -1, title: '全部' } },
    entries: [
      { icon: 'iconPendingPay', ...orders('待支付', 0) },
      { icon: 'iconPendingShip', ...orders('待发货', 1) },
      { icon: 'iconPendingReceive', ...orders('待收货/使用', 6) },
      { icon: 'iconCompleted', ...orders('已完成', 2) },
    ],
  },
  {
    title: '抽奖中心',
    entries: [
      { icon: 'iconMyDraw', title: '我的抽奖', path: '/myspelling' },
      { icon: 'iconWallet', title: '钱包', path: '/wallet-v2/wallet' },
      { icon: 'iconCoupon', title: '优惠券', path: '/mycoupon' },
      { icon: 'iconAddress', title: '收货地址', path: '/myAddrAllList', needLogin: true },
      { icon: 'iconPoints', title: '会员积分', path: '/mbrScoreList', needLogin: true },
    ],
  },
  {
    title: '常用服务',
    entries: [
      { icon: 'iconCollect', title: '收藏', path: '/collecTion' },
      { icon: 'iconRule', title: '平台规则', path: '/sysrule' },
      { icon: 'iconGuide', title: '玩法介绍', path: '/wanfajieshaoList' },
    ],
  },
  {
    title: '合作与商家',
    entries: [
      { icon: 'iconSupply', title: '我要供货', path: '/copartner', query: { lt: 0 } },
      { icon: 'iconChannelCoop', title: '频道合作', path: '/copartner', query: { lt: 2 } },
      { icon: 'iconStoreCoop', title: '门店合作', path: '/copartner', query: { lt: 3 } },
      { icon: 'iconSettleIn', title: '我要入驻', path: '/storeJoin', needLogin: true },
      { icon: 'iconMerchantLogin', title: '商家登录', path: '/storeindex' },
    ],
  },
  {
    title: '更多服务',
    entries: [
      { icon: 'iconStorePromo', title: '门店营销', path: '/shopPublicize' },
      { icon: 'iconFeedback', title: '投诉与建议', path: '/tousujianyiList' },
      { icon: 'iconMerchantLogin2', title: '平台登录', path: '/managePlatIndex' },
      { icon: 'iconAbout', title: '关于', path: '/about' },
    ],
  },
]
