/** The push service reaches the phone app by a plugin of its own. A browser has none. */
interface PushPlugin {
  init(): void
  getRegistrationID(answer: (id?: string | null) => void): void
}
const plugin = () => (window as { JPush?: PushPlugin }).JPush

export const initJPush = () => plugin()?.init()

/** What the push service knows this phone by; empty until it has given it a name. */
export const getJPushRegistrationId = () =>
  new Promise<string>((resolve, reject) => {
    const push = plugin()
    if (!push) return reject(new Error('JPush not available'))
    push.getRegistrationID(id => resolve(id?.trim() ?? ''))
  })

/** Calls back for each notification that arrives while the app is open. */
export const onPushNotification = (arrived: () => void) => document.addEventListener('jpush.receiveNotification', arrived)
