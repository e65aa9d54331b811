import { ask } from '@/core/ask'
import { getSysBannerList2 } from '@/services/home/notices'

const bannerAtHome = async () => (await ask(getSysBannerList2, 29)).data?.[0]?.img
const photoOfProduct = async () => (await import('@/pages/groupbuy/spxiangq/periods')).askAhead()

/**
 * The largest picture of the pages where most visits begin hangs on an answer of the server. It is asked for before the page's own code
 * has run, and is there when the page is drawn.
 */
export async function fetchFirstPicture() {
  const { first } = document.documentElement.dataset
  const picture = first === 'home' ? await bannerAtHome() : first === 'product' ? await photoOfProduct() : undefined
  if (picture) Object.assign(new Image(), { fetchPriority: 'high', src: picture })
}
