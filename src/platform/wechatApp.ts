import { Capacitor } from '@capacitor/core'
import { CapacitorWechat } from '@capgo/capacitor-wechat'
import { hidden } from './appLink'
import type { WechatSdk } from './wechat'
import type { WechatPaySdk } from './wechatPay'

/** How long the phone may ask its user whether WeChat may open, in ms. */
const toOpen = 60_000

/**
 * Gives the phone app WeChat's SDK, by a plugin that answers with promises. Without the id that WeChat knows the app by it stays absent, on an
 * iPhone also without the link by which WeChat leads back.
 */
export function offerWechat(appId: string, universalLink: string) {
  if (!appId || (Capacitor.getPlatform() === 'ios' && !universalLink)) return

  let started: Promise<void> | undefined
  /** WeChat's SDK starts with its first use: by then the user has agreed to the privacy policy. */
  const call = <Answer>(work: () => Promise<Answer>, done: (answer: Answer) => void, failed: (reason: string) => void) =>
    void (started ??= CapacitorWechat.initialize({ appId, universalLink })).then(work).then(done, ({ message }: Error) => failed(message))

  const Wechat: WechatSdk & WechatPaySdk = {
    isInstalled: (done, failed) => call(async () => (await CapacitorWechat.isInstalled()).installed, done, failed),
    auth: (scope, state, done, failed) => call(() => CapacitorWechat.auth({ scope, state }), done, failed),
    share({ scene, message: { title, description, thumb, media } }, done, failed) {
      const shared =
        media.type === 7 ? { type: 'link' as const, link: media.webpageUrl } : { type: 'image' as const, imageUrl: media.image }
      // On an iPhone an empty address of the thumbnail makes the whole share fail.
      call(() => CapacitorWechat.share({ scene, title, description, ...(thumb && { thumbUrl: thumb }), ...shared }), done, failed)
    },
    sendPaymentRequest: ({ partnerid: partnerId, prepayid: prepayId, noncestr: nonceStr, timestamp: timeStamp, ...order }, done, failed) =>
      call(
        () => CapacitorWechat.sendPaymentRequest({ partnerId, prepayId, nonceStr, timeStamp, package: order.package, sign: order.sign }),
        done,
        failed,
      ),
    openMiniProgram({ userName: username, path, miniprogramType: type }, done, failed) {
      call(() => CapacitorWechat.openMiniProgram({ username, path, type }), done, failed)
      // A mini program answers only if it leads back by itself. It has opened once WeChat covers the app.
      void hidden(toOpen).then(outcome => (outcome === 'done' ? done() : failed(outcome)))
    },
  }
  Object.assign(window, { Wechat })
}
