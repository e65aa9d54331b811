/**
 * Login by the phone's own number, which its network confirms. In the phone app a plugin asks the user on a screen of its own;
 * a page of the site can carry the vendor's script, which reports by itself. Anywhere else there is neither.
 */

export interface OneClickToken {
  token: string
  accessToken: string
}

// ---- The plugin of the phone app ----

interface QuickPass {
  preFetchNumber(done: (answer: { success: boolean }) => void): void
  setUiConfig(screen: object, tapped: (widget?: { action?: string; viewId?: string }) => void): void
  login(done: (answer: { success: boolean; cancel?: boolean } & Partial<OneClickToken>) => void): void
  closeAuthController(): void
}
type Plugin = new (options: { businessId: string; loginType: 'quickLogin'; timeout: number }) => QuickPass
const plugin = () => (window as { YidunQuickPass?: Plugin }).YidunQuickPass

export const hasOneTapLogin = () => Boolean(plugin())

/** The looks and the texts of the plugin's screen. */
const screens = {
  ios: {
    navTitle: '禾木集一键登录',
    loginButton: '确定登录',
    privacyText: '登录即同意《默认》和《用户隐私协议》,《用户协议》',
    privacyTitle: '中国移动认证服务条款',
    protocols: ['用户隐私协议', '用户协议'],
    widgets: [
      { button: '微信', action: 'handleCustomEvent1' },
      { button: 'QQ', action: 'handleCustomEvent2' },
      { button: '微博', action: 'handleCustomEvent3' },
      { label: '其他登录方式', action: 'handCustomOtherLogin' },
    ],
  },
  android: {
    loginButton: '禾木集一键登录',
    privacyText: '我已阅读并同意',
    protocolTitle: '服务条款',
    widgets: [
      { label: '禾木集', viewId: 'view_title' },
      { label: '-- 其他方式登录 --', viewId: 'view_tips' },
      { button: '微信', viewId: 'wx_button' },
      { button: 'QQ', viewId: 'qq_button' },
      { button: '微博', viewId: 'wb_button' },
    ],
  },
}

const timeout = 3000

/** Asks the user to log in with the number of his phone. 'other' means that he wants another way. */
export async function askPhoneNumber(
  businessId: string,
  system: 'ios' | 'android',
): Promise<OneClickToken | 'cancelled' | 'other' | 'failed'> {
  const QuickPass = plugin()
  if (!QuickPass) return 'failed'
  const pass = new QuickPass({ businessId, loginType: 'quickLogin', timeout })
  const isReady = await new Promise<boolean>(resolve => {
    pass.preFetchNumber(({ success }) => resolve(success))
    setTimeout(resolve, 2 * timeout, false)
  })
  if (!isReady) return 'failed'

  const outcome = await new Promise<OneClickToken | 'cancelled' | 'other' | 'failed'>(resolve => {
    // Of the widgets on that screen only the one for the other ways does something.
    pass.setUiConfig(screens[system], widget => {
      if (widget?.action === 'handCustomOtherLogin' || widget?.viewId === 'view_tips') resolve('other')
    })
    pass.login(({ success, cancel, token, accessToken }) =>
      resolve(success && token && accessToken ? { token, accessToken } : cancel ? 'cancelled' : 'failed'),
    )
  })
  pass.closeAuthController()
  return outcome
}

// ---- The script that a page of the site can carry ----

interface WebSdk {
  on(event: 'ready' | 'switch', handler: () => void): void
  on(event: 'success', handler: (token: OneClickToken) => void): void
  on(event: 'error', handler: (failure: { data?: { code?: number } }) => void): void
  enableLoginButton(): void
  disposeAuthFrame(): void
  dispose(): void
}
type Script = new (options: object) => WebSdk

/** Follows the script until the returned function is called. 'unconfirmed': the network does not know the number. */
export function followOneTapScript(
  businessId: string,
  logo: string,
  report: (outcome: OneClickToken | 'other' | 'unconfirmed' | 'failed') => void,
): () => void {
  const Sdk = (window as { YidunOneClick?: Script }).YidunOneClick
  if (!Sdk) return () => undefined
  const sdk = new Sdk({
    businessId,
    phoneInputStyle: 'square',
    elements: ['back', 'logo', 'phone', 'switchButton', 'loginButton', 'policy'],
    logo,
    logoStyles: { top: 150, width: 90, height: 90 },
    sloganStyles: { top: 10 },
    phoneStyles: { top: 20 },
    switchBtnText: '其他登录方式',
    loginBtnText: '授权登录',
    loginBtnStyles: { top: 20 },
    policyStyles: { top: 20 },
  })
  const end = (outcome: Parameters<typeof report>[0]) => {
    sdk.disposeAuthFrame()
    sdk.enableLoginButton()
    report(outcome)
  }
  sdk.on('ready', () => sdk.enableLoginButton())
  sdk.on('success', ({ token, accessToken }) => end({ token, accessToken }))
  sdk.on('switch', () => end('other'))
  sdk.on('error', ({ data }) => end([20002, 30002, 40002].includes(Number(data?.code)) ? 'unconfirmed' : 'failed'))
  return () => sdk.dispose()
}
