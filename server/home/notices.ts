import { matching, paged } from '../lists'
import type { Asked, Operations } from '../operation'
import type { State } from '../state'
import { samplePicture } from '../system/pictures'
import { isNewcomer } from '../wallet/ledger'

/** The welcome on the home page (type 22) is for newcomers. */
function pagePops(asked: Asked, state: State) {
  return paged(isNewcomer(asked.userId, state) ? state.pagePops : state.pagePops.filter(({ type }) => type !== 22), asked)
}

/** What lies over the pages and between their parts: banners, pops and the advertisement at the start. */
export const noticeOperations: Operations = {
  'main_gbanner/gbannerList': {
    answer: (asked, state) => ({
      dataList: matching(state.banners, asked, { urltype: 'urltype', apply: 'apply', companyId: 'companyId' }).map(
        ({ companyId: _companyId, ...banner }) => banner,
      ),
    }),
  },
  'product_goodtype/QuerySpellPopup': { answer: pagePops },
  'main_advertisement/advertisementList': {
    answer: () => ({
      dataList: [
        {
          invalid: 0,
          formatType: 1,
          photos: samplePicture('banner', 'night', '今晚吃火锅', '满8人开奖，人人有红包', 'pot-of-food', 'red-envelope', 'leafy-green'),
          preview_duration: 5,
          spellSetId: 3001,
        },
      ],
    }),
  },
}
