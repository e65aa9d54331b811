import { platformId } from '../data/shops'
import { type Asked, type Operations, refuse, Whole } from '../operation'
import { samplePicture } from '../system/pictures'
import type { State } from '../state'

function shopOf({ params }: Asked, { shops }: State) {
  return shops.find(({ id }) => String(id) === params.companyId) ?? refuse('没有这家门店')
}

export const sharingOperations: Operations = {
  // Shops that sell a product only to buyers who have shared it want their video published.
  'GET company/miniPush/selectByCompanyId/:companyId': {
    answer(asked, state) {
      const { id } = shopOf(asked, state)
      if (!state.products.some(({ companyId, tiktok_index }) => companyId === id && tiktok_index)) return refuse('该门店未配置视频分享')
      return { companyId: id, forwardUrl: `https://example.com/#/mobileTouchPage?uuid=shop-${id}`, displayAreas: '1,2,3' }
    },
  },
  // No shop has uploaded a video.
  'GET queryByCompanyId': { answer: () => ({ url: '' }) },
  'POST poster/friends/generate': {
    answer: (asked, state) =>
      samplePicture(
        'guide',
        `我赢了${asked.params.money}元`,
        shopOf(asked, state).companyName,
        'butter',
        'red-envelope',
        'coin',
        'party-popper',
      ),
  },
  // A poster of the platform, with the code of a page at its foot.
  'main_WXQRCode/getWXPicture': {
    signed: ['page', 'appId', 'timestamp'],
    answer({ params: { page = '', img = '' } }) {
      const [, parts] = /sample\/poster\/~(.+)\.png$/.exec(decodeURIComponent(img)) ?? refuse('海报不存在')
      return { imageAddress: samplePicture('poster', Buffer.from(page).toString('base64url'), ...parts.split('~')) }
    },
  },
  'main_WXQRCode/getEWMPicture': {
    signed: ['appId', 'userId', 'timestamp'],
    answer: ({ params }) => ({ imageAddress: samplePicture('code', Buffer.from(params.ermcontent ?? '').toString('base64url')) }),
  },
  'main_WXQRCode/getPZhbspPicture': {
    answer({ params: { stype, hbmoney, productcount, userName, producttitle } }) {
      const won = { 1: `抽中红包${hbmoney}元`, 2: `抽中大奖${productcount}份` }[stype!] ?? `抽中${hbmoney}元和${productcount}份商品`
      const things = stype === '1' ? ['red-envelope', 'coin'] : ['wrapped-gift', 'red-envelope']
      return { imageAddress: samplePicture('guide', won, `${userName}：${producttitle}`, 'butter', ...things, 'party-popper') }
    },
  },
  'main_wxPengYouQuan/getPYQData': {
    signed: ['companyId', 'appId', 'timestamp'],
    answer(asked, state) {
      // The platform leaves it to the client what is said of it.
      if (Number(asked.params.companyId) === platformId) return null
      const { companyName, companyProfile, companyPhotos } = shopOf(asked, state)
      return { title: companyName, subtitle: companyProfile, link: '', photos: companyPhotos }
    },
  },
  'main_douyin/ckShareStatus': { owner: 'userId', answer: () => ({ resultMap: [] }) },

  // In the place of the outside service that publishes videos. Where a platform's app would open, it leads to a picture.
  'POST mobile/touch/redirect_url': {
    answer: () => new Whole({ data: { redirect_url: { scheme: '/preview/images/video-published.png' } } }),
  },
}
