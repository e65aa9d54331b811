import { matching, paged } from '../lists'
import type { Asked, Operations } from '../operation'
import type { State } from '../state'
import { samplePicture } from '../system/pictures'
import { isNewcomer } from '../wallet/ledger'

const isCommander = (id: number, { commanders }: State) => commanders.some(({ userId }) => userId === id)
/** For whom some notices are, by their type. They hold up nobody else: least of all who looks through the products of a zone. */
const audiences: Record<number, (userId: number, state: State) => boolean> = {
  1: isNewcomer,
  5: isCommander,
  6: isCommander,
  7: id => !id,
  22: isNewcomer,
}
const pagePops = (asked: Asked, state: State) =>
  paged(
    state.pagePops.filter(({ type = 0 }) => audiences[type]?.(asked.userId, state) ?? true),
    asked,
  )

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
