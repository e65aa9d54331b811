/*
 * Tries out what a device offers: permissions, two ways of finding the position, and sound. Each
 * entry runs by itself and shows its outcome in a toast, a notice or the log. The browser's own
 * geolocation works by callbacks, while the Tencent service is awaited after its map script.
 */
import { initAndUnlockAudio, safePlay, tick } from '@/components/draws/sounds'
import { getTMap } from '@/components/phone/mapLoader'
import { notice } from '@/core/question'
import { toast } from '@/core/toast'
import { wantPermission } from '@/platform/permissions'
import { tencentService } from '@/platform/tencentMap'
import { type Experiment, log } from './bench'

const permission = (label: string, name: string, what: string): Experiment => [
  label,
  async () => {
    const answer = await wantPermission(name)
    if (answer === 'held') toast(`有${what}权限！`)
    if (answer === 'refused') toast(`申请${what}权限失败！`)
  },
]

/**
 * Captions to the left, fields of the browser's coordinates to the right. `as const` keeps the
 * field names as literal types, without which `coords[field]` would not type-check.
 */
const readings = {
  Latitude: 'latitude',
  Longitude: 'longitude',
  Altitude: 'altitude',
  Accuracy: 'accuracy',
  'Altitude Accuracy': 'altitudeAccuracy',
  Heading: 'heading',
  Speed: 'speed',
} as const
/**
 * A device that can't tell its altitude, heading or speed gives null for it, and the notice then
 * shows the word "null".
 */
const locate = () =>
  navigator.geolocation.getCurrentPosition(
    ({ coords, timestamp }) =>
      notice([...Object.entries(readings).map(([name, field]) => `${name}: ${coords[field]}`), `Timestamp: ${timestamp}`].join('\n')),
    ({ code, message }) => notice(`code: ${code}\nmessage: ${message}`),
  )

async function locateByTencent(withAddress: boolean) {
  const service = tencentService(await getTMap())
  // The answer is either a place or a string that says why there is none. 'refused' is such a
  // string too, so it has to be tested before the general case.
  const place = await service.position({ isExact: true, timeout: 5000 })
  if (place === 'refused') return notice('请开启定位权限！')
  if (typeof place === 'string') return log('腾讯位置', place)
  log('腾讯位置', !withAddress || (await service.addressOf(place)) ? 'done' : '没有地址')
}

export const phone: Experiment[] = [
  permission('粗略定位授权', 'ACCESS_COARSE_LOCATION', '粗略定位'),
  permission('精确定位授权', 'ACCESS_FINE_LOCATION', '精确定位'),
  permission('查找蓝牙设备授权', 'BLUETOOTH_SCAN', '查找蓝牙设备'),
  ['获取位置信息', locate],
  ['腾讯位置(新版)', () => locateByTencent(true)],
  ['腾讯位置(旧版)', () => locateByTencent(false)],
  // A second reading beside the first.
  ['腾讯位置(旧版)2', () => locateByTencent(false)],
  [
    '声音',
    () => {
      initAndUnlockAudio()
      safePlay(tick)
    },
  ],
]
