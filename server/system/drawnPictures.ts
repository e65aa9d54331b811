/*
 * Answers with addresses of a poster and of a code; nothing is drawn here, since the address
 * itself carries what the picture will show.
 */
import { type Operations, refuse } from '../operation'
import { samplePicture } from './pictures'

export const drawnPictureOperations: Operations = {
  // A poster of the platform, with the code of a page at its foot.
  'main_WXQRCode/getWXPicture': {
    signed: ['page', 'appId', 'timestamp'],
    answer({ params: { page = '', img = '' } }) {
      // The leading `~` means a poster whose code is empty: the page, in base64url, takes that
      // first place.
      const [, parts] = /sample\/poster\/~(.+)\.png$/.exec(decodeURIComponent(img)) ?? refuse('海报不存在')
      return { imageAddress: samplePicture('poster', Buffer.from(page).toString('base64url'), ...parts.split('~')) }
    },
  },
  'main_WXQRCode/getEWMPicture': {
    signed: ['appId', 'userId', 'timestamp'],
    answer: ({ params }) => ({ imageAddress: samplePicture('code', Buffer.from(params.ermcontent ?? '').toString('base64url')) }),
  },
}
