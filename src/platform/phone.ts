/** The phone shell puts its bridge in place before any script runs; a browser has none. */
export const isPhoneApp = () => Boolean((globalThis as { Capacitor?: { isNativePlatform?(): boolean } }).Capacitor?.isNativePlatform?.())

/** Events of the phone shell. */
interface PhoneEvents {
  ready(): void
  resume(): void
  /** The hardware back key. */
  back(): void
}

export async function listenToPhone({ ready, resume, back }: PhoneEvents) {
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', back)
  await App.addListener('resume', resume)
  ready()
}

export const hideSplash = async () => (await import('@capacitor/splash-screen')).SplashScreen.hide()
export const leaveApp = async () => (await import('@capacitor/app')).App.exitApp()
