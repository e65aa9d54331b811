import { followAppLink, type OtherApp } from '@/platform/appLink'
import { phoneDevice } from '@/platform/device'
import { knownApps } from '@/platform/knownApps'
import { canLaunchApp, leaveTo, openBeside } from '@/platform/outside'
import { store } from '@/core/store'
import { settings } from '@/settings'

/** The destination. Its degrees are the shop's own, to the last digit, in the coordinates that all three apps share. */
interface Goal {
  name: string
  latitude: string
  longitude: string
}
export interface MapApp extends OtherApp {
  text: string
  /** The route begins at the user's place as the app finds it, so he is asked for consent before it opens. */
  startsAtUser: boolean
  /** The address that opens the app. */
  appUrl(goal: Goal, isIOS: boolean): string
  /** The app's web page, for phones without the app. */
  webUrl(goal: Goal): string
}

const addressOf = (page: string, query: Record<string, string | number>) =>
  `${page}?${Object.entries(query)
    .map(([name, value]) => `${name}=${value}`)
    .join('&')}`
const nameOf = ({ name }: Goal) => encodeURIComponent(name)

export const mapApps: readonly MapApp[] = [
  {
    text: '百度地图导航',
    startsAtUser: true,
    ...knownApps.baiduMap,
    appUrl: (goal, isIOS) =>
      addressOf('baidumap://map/direction', {
        origin: '',
        destination: `name:${nameOf(goal)}|latlng:${goal.latitude},${goal.longitude}`,
        coord_type: 'gcj02',
        mode: 'driving',
        src: `${isIOS ? 'ios' : 'andr'}.baidu.openAPIdemo`,
      }),
    webUrl: goal =>
      addressOf(`${settings.baiduMapPages}/direction`, {
        destination: `latlng:${goal.latitude},${goal.longitude}|name:${nameOf(goal)}`,
        coord_type: 'gcj02',
        mode: 'driving',
        output: 'html',
      }),
  },
  {
    text: '腾讯地图导航',
    startsAtUser: false,
    ...knownApps.tencentMap,
    appUrl: goal =>
      addressOf('qqmap://map/routeplan', {
        fromcoord: 'CurrentLocation',
        type: 'drive',
        to: nameOf(goal),
        tocoord: `${goal.latitude},${goal.longitude}`,
        policy: 2,
        referer: store.sidebar.TMapKey,
      }),
    webUrl: goal =>
      addressOf(`${settings.TMapPages}/uri/v1/routeplan`, {
        type: 'drive',
        fromcoord: 'CurrentLocation',
        to: nameOf(goal),
        tocoord: `${goal.latitude},${goal.longitude}`,
        policy: 1,
        referer: store.sidebar.TMapKey,
      }),
  },
  {
    text: '高德地图导航',
    startsAtUser: true,
    ...knownApps.amap,
    appUrl: (goal, isIOS) =>
      addressOf(isIOS ? 'iosamap://path' : 'amapuri://route/plan', {
        sourceApplication: 'amap',
        dlat: goal.latitude,
        dlon: goal.longitude,
        dname: nameOf(goal),
        dev: 0,
        t: 0,
      }),
    webUrl: goal =>
      addressOf(`${settings.amapPages}/navigation`, {
        to: `${goal.longitude},${goal.latitude},${nameOf(goal)}`,
        mode: 'car',
        policy: 1,
        src: settings.amapSource,
        callnative: 0,
      }),
  },
]

/** Opens the app on a phone that has it, anywhere else its web page. */
export async function openMapApp({ ios, android, appUrl, webUrl }: MapApp, goal: Goal) {
  const device = await phoneDevice()
  if (device === 'absent') return leaveTo(webUrl(goal))
  const isThere = await canLaunchApp(device.isIOS ? ios : android)
  if (!isThere || (await followAppLink(appUrl(goal, device.isIOS))) !== 'done') openBeside(webUrl(goal))
}
