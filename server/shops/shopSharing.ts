import { platformId } from '../data/shops'
import { type Asked, type Operations, refuse } from '../operation'
import type { State } from '../state'
import { samplePicture } from '../system/pictures'

function shopOf({ params }: Asked, { shops }: State) {
  return shops.find(({ id }) => String(id) === params.companyId) ?? refuse('没有这家门店')
}

/** One shop has uploaded a video. */
export const videoOf = (companyId: unknown) => (String(companyId) === '101' ? 'https://example.com/shop-101.mp4' : '')

export const shopSharingOperations: Operations = {
  // Shops that sell a product only to buyers who have shared it want their video published.
  'GET company/miniPush/selectByCompanyId/:companyId': {
    answer(asked, state) {
      const { id } = shopOf(asked, state)
      if (!state.products.some(({ companyId, tiktok_index }) => companyId === id && tiktok_index)) return refuse('该门店未配置视频分享')
      return { companyId: id, forwardUrl: `https://example.com/#/mobileTouchPage?uuid=shop-${id}`, displayAreas: '1,2,3' }
    },
  },
  'GET queryByCompanyId': { answer: ({ params }) => ({ url: videoOf(params.companyId) }) },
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
  'main_wxPengYouQuan/getPYQData': {
    signed: ['companyId', 'appId', 'timestamp'],
    answer(asked, state) {
      // The platform leaves it to the client what is said of it.
      if (Number(asked.params.companyId) === platformId) return null
      const { companyName, companyProfile, companyPhotos } = shopOf(asked, state)
      return { title: companyName, subtitle: companyProfile, link: '', photos: companyPhotos }
    },
  },
}
