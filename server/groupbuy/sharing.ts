import type { IncomingMessage, ServerResponse } from 'node:http'
import { type Operations, Whole } from '../operation'
import { send, standInPage } from '../send'
import type { State } from '../state'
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

  // In the place of the outside service that publishes videos. Where a platform's app would open, it leads to a picture.
  'POST mobile/touch/redirect_url': {
    answer: () => new Whole({ data: { redirect_url: { scheme: '/preview/images/video-published.png' } } }),
  },
}
