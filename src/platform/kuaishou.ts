import { isWebAddress } from './outside'

interface AppWindow {
  addEventListener(event: 'loadstart' | 'exit', listener: (event: { url: string }) => void): void
  close(): void
}
interface AppBrowser {
  open(address: string, target: string, options: string): AppWindow
}

/** Kuaishou asks the user on a page of its own, in a window of the phone app. Answers the address to which it leads back. */
export const askKuaiShou = (address: string) =>
  new Promise<{ returned: string } | 'cancelled' | 'absent'>(resolve => {
    const browser = (window as { cordova?: { InAppBrowser?: AppBrowser } }).cordova?.InAppBrowser
    if (!browser || !isWebAddress(address)) return resolve('absent')
    const opened = browser.open(address, '_blank', 'location=yes')
    opened.addEventListener('loadstart', ({ url }) => {
      // Kuaishou's own pages carry the way back as a parameter, and must not count as the return.
      if (!url.includes('authorizeReturn') || new URL(url).host === new URL(address).host) return
      resolve({ returned: url })
      opened.close()
    })
    opened.addEventListener('exit', () => resolve('cancelled'))
  })
