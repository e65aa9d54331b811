import type { IncomingMessage, ServerResponse } from 'node:http'
import { type Operations, refuse, Whole } from '../operation'
import { escaped, send, standInPage } from '../send'
import type { State } from '../state'
import { videoOf } from '../shops/shopSharing'
import { samplePicture } from '../system/pictures'

const shareOf = (userId: unknown, time: unknown) => [userId, time].join('-')

/** In the place of the page on which Douyin's users share. Douyin would report to the address that the client has sent along. */
export function answerShare(req: IncomingMessage, res: ServerResponse, query: string, { shares }: State) {
  const reported = new URLSearchParams(new URLSearchParams(query).get('redirect_uri')?.split('?')[1])
  const isShared = req.method === 'POST'
  if (isShared) shares.add(shareOf(reported.get('uid'), reported.get('t')))
  const question = '<form method="post"><button style="font:inherit;padding:10px 20px">转发</button></form>'
  const text = isShared ? '<p>转发成功，请返回继续购买。</p>' : question
  send(req, res, 200, { 'content-type': 'text/html; charset=utf-8' }, standInPage('转发到抖音', text))
}

/**
 * In the place of the page on which Kuaishou asks its users whether it may publish a video for them. It leads back as they answer, though to
 * this server: the client names the address of a deployment.
 */
export function askForKuaiShou(req: IncomingMessage, res: ServerResponse, query: string, { shares }: State) {
  const { redirect_uri = '', state = '' } = Object.fromEntries(new URLSearchParams(query))
  const code = crypto.randomUUID()
  shares.add(code)
  const answer = (text: string, said: Record<string, string>) =>
    `<a style="padding:10px 20px" href="${escaped(`/${/#.*/.exec(redirect_uri)}?${new URLSearchParams({ ...said, state })}`)}">${text}</a>`
  const answers = [answer('同意', { code }), answer('拒绝', { error: 'access_denied', error_msg: '您已取消授权' })]
  send(req, res, 200, { 'content-type': 'text/html; charset=utf-8' }, standInPage('发布到快手', answers.join('')))
}

export const sharingOperations: Operations = {
  'main_WXQRCode/getPZhbspPicture': {
    answer({ params: { stype, hbmoney, productcount, userName, producttitle } }) {
      const won = { 1: `抽中红包${hbmoney}元`, 2: `抽中大奖${productcount}份` }[stype!] ?? `抽中${hbmoney}元和${productcount}份商品`
      const things = stype === '1' ? ['red-envelope', 'coin'] : ['wrapped-gift', 'red-envelope']
      return { imageAddress: samplePicture('guide', won, `${userName}：${producttitle}`, 'butter', ...things, 'party-popper') }
    },
  },
  'main_douyin/ckShareStatus': {
    owner: 'userId',
    answer: ({ userId, params }, { shares }) => ({ resultMap: shares.has(shareOf(userId, params.t)) ? [{ status: 1 }] : [] }),
  },

  'POST kuaishou/shareVideo': {
    role: 'personal',
    answer({ body }, { shares }) {
      const { companyId, code } = body as Record<string, string>
      if (!shares.delete(code)) refuse('授权已失效，请重新授权')
      if (!videoOf(companyId)) refuse('门店还未上传相关视频，暂时不能分享!')
    },
  },

  // In the place of Douyin's open platform.
  'GET auth/douyin-client-token': { role: 'personal', answer: () => ({ access_token: 'local' }) },
  'GET douyin/open/getticket/': { answer: () => ({ ticket: 'local' }) },
  'GET douyin/share-id/': { answer: () => ({ share_id: 'local' }) },

  // In the place of the outside service that publishes videos. Where a platform's app would open, it leads to a picture.
  'POST mobile/touch/redirect_url': {
    answer: () => new Whole({ data: { redirect_url: { scheme: '/preview/images/video-published.png' } } }),
  },
}
