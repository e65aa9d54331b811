import { ask } from '@/core/ask'
import { getSysBannerList2 } from '@/services/notices'

/**
 * The largest picture of the home page hangs on an answer of the server. It is asked for before the page's own code
 * has run, and is there when the page is drawn.
 */
export async function fetchFirstPicture() {
  if (document.documentElement.dataset.tab !== '0') return
  const { data: banners } = await ask(getSysBannerList2, 29)
  if (banners?.length) Object.assign(new Image(), { fetchPriority: 'high', src: banners[0].img })
}
