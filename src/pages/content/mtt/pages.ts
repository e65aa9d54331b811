import type { LocationQueryRaw } from 'vue-router'
import { goback, goTo } from '@/core/navigation'
import { type Experiment, samples } from './bench'

const page = (label: string, path: string, query?: LocationQueryRaw, isForUsers?: boolean): Experiment => [
  label,
  () => goTo(path, query, isForUsers),
]
const channel = (label: string, lt: number) => page(label, '/wcpSPContentList', { cid: samples.shop, lt })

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
  ['handleBack', goback],
]
