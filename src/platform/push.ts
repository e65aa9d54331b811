/** The push service reaches the phone app by a plugin of its own. A browser has none. */
interface PushPlugin {
  init(): void
  getRegistrationID(answer: (id?: string | null) => void): void
  /** 0 when the user lets the app show nothing. */
  getUserNotificationSettings?(answer: (setting: number) => void): void
  /** Not every phone shows a number at the icon of an app. */
  setApplicationIconBadgeNumber?(count: number): void
}
const plugin = () => (window as { JPush?: PushPlugin }).JPush

export const hasPush = () => Boolean(plugin())

export const initJPush = () => plugin()?.init()

/** What the push service knows this phone by; empty until it has given it a name. */
export const getJPushRegistrationId = () =>
  new Promise<string>((resolve, reject) => {
    const push = plugin()
    if (!push) return reject(new Error('JPush not available'))
    push.getRegistrationID(id => resolve(id?.trim() ?? ''))
  })

/** Whether the user has switched off what the app shows of its notices. */
export const areNoticesOff = () =>
  new Promise<boolean>(resolve => {
    const push = plugin()
    if (!push?.getUserNotificationSettings) return resolve(false)
    push.getUserNotificationSettings(setting => resolve(setting === 0))
  })

export const canShowCount = () => Boolean(plugin()?.setApplicationIconBadgeNumber)
export const showCount = (count: number) => plugin()?.setApplicationIconBadgeNumber?.(count)

/** Calls back for each notification that arrives while the app is open. */
export const onPushNotification = (arrived: () => void) => document.addEventListener('jpush.receiveNotification', arrived)
