import { ref } from 'vue'
import { ask } from '@/core/ask'
import { getSysRelativeImgUrl } from '@/core/pictures'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { ShopPapers, YsDraft } from './application'

export const photoLimits = { maxSize: 2, onlyFile: 'image/jpeg,image/bmp,image/png' }

/** What the shop's own record calls them. */
const fieldOf = { busLicenseSrc: 'license', legalIDFrontSrc: 'cardPositive', legalIDBackSrc: 'cardBack' }

/** The papers that a section asks for. They belong to the shop: new photos are saved there, before the section is. */
export function useShopPapers({ application, papers: known }: YsDraft, ...names: (keyof ShopPapers)[]) {
  const papers = ref({ ...known })
  const renewed = () => (names.some(name => papers.value[name] && papers.value[name] !== known[name]) ? papers.value : undefined)
  async function savePapers() {
    if (!renewed()) return { data: undefined }
    const photos = Object.fromEntries(names.map(name => [fieldOf[name], getSysRelativeImgUrl(papers.value[name])]))
    return ask(MerchantApi.updateShopInfo, { companyId: application.companyId, ...photos })
  }
  return { papers, renewed, savePapers }
}
