import { computed, reactive } from 'vue'
import { ask, toastFailure } from '@/core/ask'
import { getSysRelativeImgUrl } from '@/core/pictures'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { ShopPapers, YsDraft } from './application'

export const photoLimits = { maxSize: 2, onlyFile: 'image/jpeg,image/bmp,image/png' }

/** What the shop's own record calls them. */
const fieldOf = { busLicenseSrc: 'license', legalIDFrontSrc: 'cardPositive', legalIDBackSrc: 'cardBack' }

/** The papers that a section asks for, those of the shop until others are `taken`. */
export function useShopPapers<Name extends keyof ShopPapers>(draft: YsDraft, taken: Partial<ShopPapers>, ...names: Name[]) {
  const paperOf = (name: Name) => computed({ get: () => taken[name] ?? draft.papers[name], set: photo => (taken[name] = photo) })
  const papers = reactive(Object.fromEntries(names.map(name => [name, paperOf(name)]))) as unknown as Record<Name, string>

  /** The shop's own record gets new papers, too. The application goes on even if that fails. */
  async function tellShop(photos: Record<Name, string>) {
    const { companyId } = draft.application
    const fields = Object.fromEntries(names.map(name => [fieldOf[name], getSysRelativeImgUrl(photos[name])]))
    const { failure } = await ask(MerchantApi.updateShopInfo, { companyId, ...fields })
    if (failure) toastFailure(failure, '修改店铺信息失败！')
  }
  /** New photos, when the section is saved. */
  function renewed(): Partial<ShopPapers> {
    if (!names.some(name => papers[name] && papers[name] !== draft.papers[name])) return {}
    const photos = { ...papers }
    void tellShop(photos)
    return photos
  }
  return { papers, renewed }
}
