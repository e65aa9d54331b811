import { computed } from 'vue'
import { store } from '@/core/store'

/** Where the products are sold that the merchant works on. All pages of the catalogue open with it. */
export const useMainType = () =>
  computed({
    get: () => store.sidebar.curPMClassID,
    set: id => store.toggleCurPMClassID(id),
  })
