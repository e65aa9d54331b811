import { isPhoneApp } from './phone'

/** Degrees. What comes from a map service is in its own coordinates, a few hundred metres beside those of the satellites. */
export interface Point {
  lng: number
  lat: number
}
/** `refused`: the user does not want to say where he is. */
export type Fix = Point | 'refused' | 'failed'
export interface FixOptions {
  /** A quick one only serves to make the phone ask its user. */
  isExact: boolean
  /** Milliseconds. */
  timeout: number
}

/** Whether this app may know where the phone is, and whether the phone knows it itself. What is not known is left out. */
export interface LocationAccess {
  app?: boolean
  phone?: boolean
  /** Neither allowed nor refused: a browser asks its user as soon as the place is wanted. */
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

/** A browser does not tell whether its device knows the place: the attempt will show it. */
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

/** Where the browser, or the web view of the app, says that it is: in coordinates of the satellites. */
export const ownPosition = ({ isExact, timeout }: FixOptions) =>
  new Promise<Fix>(resolve =>
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ lng: coords.longitude, lat: coords.latitude }),
      ({ code, PERMISSION_DENIED }) => resolve(code === PERMISSION_DENIED ? 'refused' : 'failed'),
      { enableHighAccuracy: isExact, timeout, maximumAge: isExact ? 3000 : 0 },
    ),
  )
