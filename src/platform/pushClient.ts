import { pushPlugin } from './push'

/** An event of the push service. Which fields it has depends on its kind. */
export interface PushEvent {
  registrationID?: string
  /** The text of a notice. */
  alert?: string
  extras?: {
    /** The page that the notice leads to. */
    page?: string
  }
}
type Listener = (event: PushEvent) => void

const events = {
  registrationId: 'jpush.receiveRegistrationId',
  notification: 'jpush.receiveNotification',
  openNotification: 'jpush.openNotification',
  receiveMessage: 'jpush.receiveMessage',
  error: 'jpush.error',
} as const
type EventKind = keyof typeof events
const noListeners = (): Record<EventKind, Listener[]> => ({
  registrationId: [],
  notification: [],
  openNotification: [],
  receiveMessage: [],
  error: [],
})

const log = (level: 'info' | 'warn' | 'error', ...words: unknown[]) => console[level]('[push]', ...words)

/** The push service with all its events. Its plugin comes with the phone app; elsewhere no event ever comes. */
export class JPushClient {
  initialized = false
  callbacks = noListeners()
  /** Aborted by `destroy`, which also stops what was begun and isn't over yet. */
  private use = new AbortController()

  init({ debug = false }: { appKey?: string; debug?: boolean } = {}) {
    if (this.initialized) return log('warn', '已经初始化')
    if (pushPlugin()) return void this.start(debug)
    log('warn', '等待手机外壳就绪')
    document.addEventListener('deviceready', () => void this.start(debug), { once: true, signal: this.use.signal })
  }

  onNotification = (listener: Listener) => this.listen('notification', listener)
  onOpenNotification = (listener: Listener) => this.listen('openNotification', listener)
  onReceiveMessage = (listener: Listener) => this.listen('receiveMessage', listener)
  onRegistrationId = (listener: Listener) => this.listen('registrationId', listener)
  onError = (listener: Listener) => this.listen('error', listener)

  setTagsWithAlias(tags: readonly string[] = [], alias = '') {
    pushPlugin()?.setTagsWithAlias(tags, alias, () => log('info', '标签和别名已设置'))
    return this
  }
  stopPush() {
    pushPlugin()?.stopPush()
    return this
  }
  resumePush() {
    pushPlugin()?.resumePush()
    return this
  }
  /** Reads the service's id for this phone. The listener also gets every later one. */
  getRegistrationId(listener?: Listener) {
    if (listener) this.onRegistrationId(listener)
    const plugin = pushPlugin()
    if (plugin) plugin.getRegistrationID(id => listener?.({ registrationID: id ?? '' }))
    else log('warn', '无法读取注册号')
    return this
  }
  destroy() {
    this.use.abort()
    this.use = new AbortController()
    this.initialized = false
    this.callbacks = noListeners()
    return this
  }

  private listen(kind: EventKind, listener: Listener) {
    if (typeof listener === 'function') this.callbacks[kind].push(listener)
    return this
  }
  private tell(kind: EventKind, event: PushEvent) {
    for (const listener of this.callbacks[kind])
      try {
        listener(event)
      } catch (fault) {
        log('error', kind, fault)
      }
  }

  private async start(debug: boolean) {
    const { signal } = this.use
    const plugin = pushPlugin()
    if (!plugin) return log('error', '没有推送插件')
    try {
      await askForNotices()
      if (signal.aborted) return
      plugin.init(() => {
        if (signal.aborted || this.initialized) return
        plugin.setDebugMode?.(debug)
        for (const [kind, name] of Object.entries(events) as [EventKind, string][])
          document.addEventListener(name, event => this.tell(kind, (event as CustomEvent<PushEvent>).detail ?? {}), { signal })
        this.readLaunch(signal)
        this.initialized = true
        // The service reports only new ids, so a known one is reported here.
        setTimeout(() => plugin.getRegistrationID(id => id && !signal.aborted && this.tell('registrationId', { registrationID: id })), 1500)
      })
    } catch (fault) {
      log('error', fault)
      this.tell('error', { alert: String(fault) })
    }
  }

  /** Reports the notice by which the user has opened the app. The plugin may need some time before it knows. */
  private readLaunch(signal: AbortSignal) {
    if (signal.aborted) return
    const plugin = pushPlugin()
    if (!plugin?.getLaunchNotification) return void setTimeout(() => this.readLaunch(signal), 1000)
    plugin.getLaunchNotification(
      notice => notice && Object.keys(notice).length && !signal.aborted && this.tell('openNotification', notice),
      reason => log('info', '没有启动通知', reason),
    )
  }
}

/** Asks for the permission to show notices. The service starts in any case; without the permission it shows none. */
const askForNotices = () =>
  new Promise<void>(resolve => {
    const plugin = pushPlugin()
    if (!plugin?.requestPermission) return resolve()
    plugin.requestPermission(
      given => resolve(log('info', '通知权限', given)),
      reason => resolve(log('warn', '通知权限申请失败', reason)),
    )
  })
