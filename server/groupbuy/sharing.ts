import { type Operations, Whole } from '../operation'
import { samplePicture } from '../system/pictures'

export const sharingOperations: Operations = {
  'main_WXQRCode/getPZhbspPicture': {
    answer({ params: { stype, hbmoney, productcount, userName, producttitle } }) {
      const won = { 1: `抽中红包${hbmoney}元`, 2: `抽中大奖${productcount}份` }[stype!] ?? `抽中${hbmoney}元和${productcount}份商品`
      const things = stype === '1' ? ['red-envelope', 'coin'] : ['wrapped-gift', 'red-envelope']
      return { imageAddress: samplePicture('guide', won, `${userName}：${producttitle}`, 'butter', ...things, 'party-popper') }
    },
  },
  'main_douyin/ckShareStatus': { owner: 'userId', answer: () => ({ resultMap: [] }) },

  // In the place of the outside service that publishes videos. Where a platform's app would open, it leads to a picture.
  'POST mobile/touch/redirect_url': {
    answer: () => new Whole({ data: { redirect_url: { scheme: '/preview/images/video-published.png' } } }),
  },
}
