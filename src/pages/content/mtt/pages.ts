/*
 * Pairs labels with functions to run, nearly all of which navigate through `goTo` with a path and
 * perhaps a query. Building the list opens nothing: `page` wraps the call in a closure, so
 * navigation waits until an entry is run. The mall entry does more, as it first fills the shared
 * `WALLET_STORE` with goods and then goes to the page.
 */
import type { LocationQueryRaw } from 'vue-router'
import { WALLET_STORE } from '@/components/wallet/walletStore'
import { goback, goTo } from '@/core/navigation'
import { type Experiment, log, samples } from './bench'

const page = (label: string, path: string, query?: LocationQueryRaw, isForUsers?: boolean): Experiment => [
  label,
  () => goTo(path, query, isForUsers),
]
/**
 * These entries differ in `lt` alone: `channel('加盟优势', 3)` opens the list with the sample shop as
 * `cid` and `lt: 3`.
 */
const channel = (label: string, lt: number) => page(label, '/wcpSPContentList', { cid: samples.shop, lt })

/** The mall of the wallet has only the goods that are put into it here. */
function openMall() {
  const { bills, record } = WALLET_STORE
  log('抽奖券', record.tickets, '购物', bills.map(({ subtitle, amount, coin }) => `${subtitle} ${amount}元 ${coin}枚`).join())
  WALLET_STORE.products = [
    { id: 1, name: '手冲咖啡壶套装', emoji: '☕', price: 99.9 },
    { id: 2, name: '云南野生菌礼盒', emoji: '🍄', price: 168, ticketBonus: 5 },
    { id: 3, name: '折叠自行车', emoji: '🚲', price: 1280 },
    { id: 4, name: '半分钟后下架的粽子', emoji: '🍙', price: 9.9 },
  ]
  // The store is read again when the timer fires, so goods that were put there during the 30
  // seconds stay, except one with id 4.
  setTimeout(() => (WALLET_STORE.products = WALLET_STORE.products.filter(({ id }) => id !== 4)), 30_000)
  return goTo('/wallet-v2/mall')
}

export const pages: Experiment[] = [
  page('首页', '/'),
  page('大屏数据', '/scrdMain'),
  page('新闻', '/wcpContentList'),
  page('客户惊喜', '/wcpSortContentList', { lt: 4 }),
  page('客户服务', '/wcpSysService'),
  page('商家入驻', '/wcpSubmitInfo', { lt: 1 }),
  page('代理加盟', '/wcpSubmitInfo', { lt: 2 }),
  page('供应链', '/wcpSubmitInfo', { lt: 3 }),
  channel('加盟优势', 3),
  channel('引流复购工具', 4),
  channel('投资预算分析', 5),
  channel('城市合伙人招募', 6),
  // The login of a merchant: nobody's name and password are built in.
  page('快乐活动', '/admindl'),
  page('效果', '/mtsfx'),
  page('红包雨', '/mtsfx', { activeIdx: 0 }),
  page('扫码', '/scanerpage'),
  page('地图', '/map'),
  page('核销', '/writeoff', undefined, true),
  page('选择地市', '/switchcity', undefined, true),
  ['特惠商城', openMall],
  ['handleBack', goback],
]
