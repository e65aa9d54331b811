import { getSysBannerList2 } from '@/services/notices'

/**
 * The largest picture of the home page hangs on an answer of the server. It is asked for before the page's own code
 * has run, and is there when the page is drawn.
 */
export function fetchFirstPicture() {
  if (document.documentElement.dataset.tab !== '0') return
  const dowithGetSysBannerList2 = (banners: { img: string }[] | null, ..._: unknown[]) => {
    if (banners?.length) Object.assign(new Image(), { fetchPriority: 'high', src: banners[0].img })
  }
  void getSysBannerList2({ dowithGetSysBannerList2 }, 29, 0)
}
