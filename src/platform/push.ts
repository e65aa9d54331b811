/** The push service reaches the phone app by a plugin of its own. A browser has none. */
interface PushPlugin {
  init(ready?: () => void): void
  setDebugMode?(isDebug: boolean): void
  getRegistrationID(answer: (id?: string | null) => void): void
  /** 0 when the user has switched off the app's notices. */
  getUserNotificationSettings?(answer: (setting: number) => void): void
  /** Missing on phones that show no number at the icon of an app. */
  setApplicationIconBadgeNumber?(count: number): void
  /** Missing on older phones, which ask by themselves at the first notice. */
  requestPermission?(answer: (given: string) => void, failed: (reason: unknown) => void): void
  /** The notice by which the app was opened. */
  getLaunchNotification?(answer: (notice: object | null) => void, failed: (reason: unknown) => void): void
  setTagsWithAlias(tags: readonly string[], alias: string, done: () => void): void
  stopPush(): void
  resumePush(): void
}
export const pushPlugin = () => (window as { JPush?: PushPlugin }).JPush

export const hasPush = () => Boolean(pushPlugin())

export const initJPush = () => pushPlugin()?.init()

/** The push service's id for this phone. Empty until the service has given one. */
export const getJPushRegistrationId = () =>
  new Promise<string>((resolve, reject) => {
    const push = pushPlugin()
    if (!push) return reject(new Error('JPush not available'))
    push.getRegistrationID(id => resolve(id?.trim() ?? ''))
  })

/** Whether the user has switched off the app's notices. */
export const areNoticesOff = () =>
  new Promise<boolean>(resolve => {
    const push = pushPlugin()
    if (!push?.getUserNotificationSettings) return resolve(false)
    push.getUserNotificationSettings(setting => resolve(setting === 0))
  })

export const canShowCount = () => Boolean(pushPlugin()?.setApplicationIconBadgeNumber)
export const showCount = (count: number) => pushPlugin()?.setApplicationIconBadgeNumber?.(count)

/** Calls back for each notification that arrives while the app is open. */
export const onPushNotification = (arrived: () => void) => document.addEventListener('jpush.receiveNotification', arrived)
