/*
 * Makes the client believe that it runs in Capacitor's Android shell. Calls to plugins go from the
 * page through the exposed `native` to the test, and `tell` sends events the other way, to the
 * listeners that the client has registered. Both ends meet in one table, keyed by plugin and event
 * name.
 */
import type { Page } from 'playwright-core'

type Native = (plugin: string, method: string, options: Record<string, string>) => unknown
export type Shell = { native: Native; tell(event: string, detail: object): void }

/** Runs the client in the shell of an Android phone from the next page load on. `native` answers for its plugins. */
export async function inPhoneApp(page: Page, native: Native) {
  // `native` runs in the test's process, so its arguments and results must be serializable.
  await page.exposeFunction('native', native)
  await page.addInitScript(() => {
    const plugins = {
      App: ['getInfo'],
      Device: ['getInfo', 'getId'],
      SplashScreen: ['hide'],
      SecureStorage: ['internalGetItem', 'internalRemoveItem'],
      Geolocation: ['checkPermissions'],
      Filesystem: ['getUri'],
      FileTransfer: ['downloadFile'],
      FileOpener: ['open'],
    }
    const listeners: Record<string, (detail: object) => void> = {}
    // The headers announce which methods a plugin has, and whether they answer by promise or by
    // callback.
    const headers = Object.entries(plugins).map(([name, methods]) => ({
      name,
      methods: [...[...methods, 'removeListener'].map(name => ({ name, rtype: 'promise' })), { name: 'addListener', rtype: 'callback' }],
    }))
    Object.assign(window, {
      androidBridge: {},
      Capacitor: {
        isNativePlatform: () => true,
        PluginHeaders: headers,
        nativePromise: (...call: Parameters<Native>) => (window as unknown as Shell).native(...call),
        nativeCallback: async (plugin: string, _: string, { eventName }: { eventName: string }, callback: (detail: object) => void) =>
          void (listeners[`${plugin}.${eventName}`] = callback),
      },
      async tell(event: string, detail: object) {
        // An event may be told before the client listens for it, so this looks again every 20 ms.
        while (!listeners[event]) await new Promise(done => setTimeout(done, 20))
        listeners[event](detail)
      },
    })
  })
  await page.reload()
}
