import { locationAccess, type LocationAccess, openPhoneSettings, ownPosition, type Point } from '@/platform/geolocation'
import type { Address } from '@/platform/mapService'
import { findLast } from '@/core/lists'
import type { LocatedPlace } from '@/core/location'
import { agreed } from '@/core/question'
import { mayLocateUser } from '@/core/startUp'
import { kept } from '@/core/storage'
import { mapState, store } from '@/core/store'
import { whenNothingIsOpen } from '@/components/pops/pop'
import { router } from '@/core/router'
import { toast } from '@/core/toast'
import { mapService, within } from './maps'

export type { LocatedPlace }

// ---- May the user be located? ----

const confirmed = 'locationPromissionDialogConfirm'
const refused = 'locationPromissionDialogCancel'

const question = {
  title: '获取定位权限',
  message: '禾木集需要获取您的位置信息，用于附近门店精准排序',
  cancelButtonText: '拒绝',
  confirmButtonText: '同意',
}
export type LocationQuestion = Partial<typeof question>

/** The user is asked once. The answer is kept for good. */
async function showLocationPermissionDialog(texts: LocationQuestion = {}): Promise<boolean> {
  const { title, message, cancelButtonText: cancel, confirmButtonText: confirm } = { ...question, ...texts }
  // A user who is logging in, or choosing something, is asked after that.
  await whenNothingIsOpen()
  if (router.currentRoute.value.path === '/denglu') return false
  // When the question can't be loaded it must not count as answered.
  if (!(await import('@/components/pops/dialogKit').catch(() => undefined))) return false
  const isAgreed = await agreed(message, title, { confirm, cancel })
  kept.locationDialog.write(isAgreed ? confirmed : refused)
  return isAgreed
}

/** Takes over what the phone says about its permissions, once the user has agreed that it is asked. */
export async function refreshLocationPermission() {
  if (!mayLocateUser()) return
  const { app, phone, asks } = await locationAccess().catch((): LocationAccess => ({}))
  if (app !== undefined) mapState.SetLocationPermission(app)
  else if (asks && kept.locationDialog.read() === confirmed) mapState.SetLocationPermission(true)
  if (phone !== undefined) mapState.SetPhoneLocationPermission(phone)
}

const rejections = () => Number(kept.rejectionTimes.read()) || 0
function countRejection(reason: 'refused' | 'failed' | undefined) {
  kept.rejectionTimes.write(String(rejections() + 1))
  if (reason === 'refused') toast('请开启定位权限！')
}

/** Asks for the position, which makes the phone or the browser ask for its permission. */
async function requestLocationOnce() {
  const fix = await ownPosition({ isExact: false, timeout: 5000 })
  if (typeof fix === 'string') countRejection(fix)
  else {
    // Not every browser tells afterwards that the permission was given.
    mapState.SetLocationPermission(true)
    mapState.SetPhoneLocationPermission(true)
  }
  await refreshLocationPermission()
}

/** A phone that was refused twice does not ask again: there the user has to change its settings. */
export async function openLocationPermission() {
  kept.locationDialog.write(confirmed)
  // A phone whose location is switched off doesn't tell what the app may do, and asks nothing.
  const isOff = (await locationAccess().catch((): LocationAccess => ({}))).phone === false
  if (isOff || mapState.hasLocationPermission) {
    if (isOff || !mapState.phoneLocationPermission) await openPhoneSettings('location')
  } else if (rejections() < 2 || (await openPhoneSettings('application_details')) === 'absent') await requestLocationOnce()
}

/** Runs `located` once the app may know the place; the phone asks its user where that is not settled. */
export async function authlocation(located: () => unknown) {
  const { app } = await locationAccess().catch((): LocationAccess => ({}))
  if (app || (await ownPosition({ isExact: false, timeout: 5000 })) !== 'refused') located()
  else toast('申请位置权限失败！')
}

// ---- Where is the user? ----

let asking = false

/**
 * Finds the user and tells where he is. The very first call only asks him for permission, and fails like every call without it. The
 * selected city stays; `cityInconformityFlage` is raised when he is in another one.
 */
export async function getClientLocation(
  success?: ((place: LocatedPlace) => unknown) | null,
  failure?: (() => unknown) | null,
  timeout = 5000,
  texts?: LocationQuestion,
) {
  if (!mapState.positionPerssion) await refreshLocationPermission()
  if (!kept.locationDialog.read()) {
    failure?.()
    if (asking) return
    asking = true
    const isAgreed = await showLocationPermissionDialog(texts)
    asking = false
    return isAgreed ? requestLocationOnce() : undefined
  }
  const place = kept.locationDialog.read() === refused ? undefined : await locate(timeout)
  if (place) success?.(place)
  else failure?.()
}

async function locate(wanted: number): Promise<LocatedPlace | undefined> {
  const timeout = store.sidebar.curMapType === 0 ? wanted : Math.max(wanted, 5000)
  const patience = timeout + 3000
  const service = mapState.positionPerssion && (await within(patience, mapService()))
  if (!service || typeof service === 'string') return undefined

  while (mapState.positionPerssion) {
    const retriesLeft = mapState.locationNumber
    const fix = await within(patience, service.position({ isExact: true, timeout }))
    void refreshLocationPermission()
    if (typeof fix === 'object') {
      mapState.initLocationNumber()
      return placeAt(fix, await within(patience, service.addressOf(fix)))
    }
    if (fix === 'refused' || retriesLeft === 0) {
      countRejection(fix)
      return undefined
    }
    mapState.changeLocationNumber(retriesLeft - 1)
  }
}

function placeAt(fix: Point, address: Address | undefined): LocatedPlace | undefined {
  if (!address) return undefined
  const { parts, ...rest } = address
  const place = { ...rest, city: cityOf(address), customAddr: shortAddress(address) }
  noteCity(place)
  return place
}

/** In addresses municipalities have no city of their own, and neither have county-level cities outside of one. */
const cityOf = ({ city, province, district }: Address) => city || (province.endsWith('市') ? province : district)

function shortAddress({ city, addr, parts }: Address): string {
  const rest = parts.filter(Boolean).reduce((left, part) => left.replaceAll(part, ''), addr)
  const tail = findLast([...parts, parts.at(-1)?.includes(rest) ? '' : rest], Boolean) ?? ''
  const shortCity = city.replace('市', '')
  return tail.includes(shortCity) ? tail : shortCity + tail
}

/** The first city in which the user is found becomes the selected one. Later ones only show whether he is elsewhere. */
function noteCity({ city, province }: LocatedPlace) {
  const selected = kept.city.read()
  mapState.setLoctionCity({ city })
  if (selected) mapState.setCityConsistency(selected.city === city ? 0 : mapState.cityInconformityFlage + 1)
  else kept.city.write({ city, province })
  store.toggleSelDistrictInfo(selected ?? { city, province })
}
