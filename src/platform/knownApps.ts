import type { OtherApp } from './appLink'

/**
 * The apps that this one opens. A phone says only of those that the app itself declares whether they are there: `scripts/phoneProjects.ts`
 * declares these.
 */
export const knownApps = {
  wechat: { ios: 'weixin://', android: 'com.tencent.mm' },
  douyin: { ios: 'snssdk1128://', android: 'com.ss.android.ugc.aweme' },
  kuaishou: { ios: 'kwai://', android: 'com.smile.gifmaker' },
  xiaohongshu: { ios: 'xhsdiscover://', android: 'com.xingin.xhs' },
  baiduMap: { ios: 'baidumap://', android: 'com.baidu.BaiduMap' },
  tencentMap: { ios: 'qqmap://', android: 'com.tencent.map' },
  amap: { ios: 'iosamap://', android: 'com.autonavi.minimap' },
} satisfies Record<string, OtherApp>
