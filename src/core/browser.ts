import { store } from './store'

const agent = () => navigator.userAgent.toLowerCase()

/** The first that matches decides: WeChat's browser on an iPhone is WeChat's. */
const kinds: [code: number, pattern: RegExp][] = [
  [1, /micromessenger/],
  [2, /qq/],
  [3, /alipayclient/],
  [4, /iphone|ipad|ipod/],
]

/** 1 WeChat, 2 QQ, 3 Alipay, 4 a browser on an iOS device, 0 any other. */
export function checkBrowserType(): number {
  const type = kinds.find(([, pattern]) => pattern.test(agent()))?.[0] ?? 0
  store.tooggCurBrowserType(type)
  return type
}

export const checkISIOSBrowser = () => /iphone|ipad|ipod/.test(agent())
