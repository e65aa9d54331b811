import { isPhoneApp } from './phone'

/** In degrees. Map services use their own coordinates, which lie a few hundred metres beside those of the satellites. */
export interface Point {
  lng: number
  lat: number
}
/** `refused`: the user does not want to say where he is. */
export type Fix = Point | 'refused' | 'failed'
export interface FixOptions {
  /** An inexact position comes quickly: it only serves to make the phone ask its user. */
  isExact: boolean
  /** In ms. */
  timeout: number
}

/** Whether this app may locate the phone, and whether the phone's location is switched on. What isn't known is left out. */
export interface LocationAccess {
  app?: boolean
  phone?: boolean
  /** The user has neither allowed nor refused it yet: a browser asks him as soon as the position is wanted. */
  asks?: boolean
}
const decided: Record<string, boolean> = { granted: true, denied: false }

export const locationAccess = () => (isPhoneApp() ? accessOfApp() : accessOfPage())

async function accessOfApp(): Promise<LocationAccess> {
  const { Geolocation } = await import('@capacitor/geolocation')
  try {
    const { location, coarseLocation } = await Geolocation.checkPermissions()
    return { app: decided[location] || decided[coarseLocation], phone: true }
  } catch (failure) {
    const isSwitchedOff = (failure as { code?: string }).code === 'OS-PLUG-GLOC-0007'
    return isSwitchedOff ? { phone: false } : {}
  }
}

/** A browser doesn't tell whether its device can be located, so `phone` is left out. */
async function accessOfPage(): Promise<LocationAccess> {
  const state = await navigator.permissions?.query({ name: 'geolocation' }).then(
    ({ state }) => state,
    () => '',
  )
  const app = decided[state ?? '']
  return { app, phone: true, asks: app === undefined }
}

/** Opens a page of the phone's settings. A browser has none that a page may open. */
export async function openPhoneSettings(
  page: 'location' | 'application_details' | 'app_notification',
): Promise<'done' | 'failed' | 'absent'> {
  if (!isPhoneApp()) return 'absent'
  const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
  const [optionAndroid, optionIOS] = {
    location: [AndroidSettings.Location, IOSSettings.App] as const,
    application_details: [AndroidSettings.ApplicationDetails, IOSSettings.App] as const,
    app_notification: [AndroidSettings.AppNotification, IOSSettings.AppNotification] as const,
  }[page]
  return NativeSettings.open({ optionAndroid, optionIOS }).then(
    ({ status }) => (status ? 'done' : 'failed'),
    () => 'failed',
  )
}

/** The position from the browser, or from the web view of the app, in coordinates of the satellites. */
export const ownPosition = ({ isExact, timeout }: FixOptions) =>
  new Promise<Fix>(resolve =>
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ lng: coords.longitude, lat: coords.latitude }),
      ({ code, PERMISSION_DENIED }) => resolve(code === PERMISSION_DENIED ? 'refused' : 'failed'),
      { enableHighAccuracy: isExact, timeout, maximumAge: isExact ? 3000 : 0 },
    ),
  )
