import { callBack } from './answer'
import { http, type HttpAnswer } from './http'
import { getBlobAPI } from './requestApi'
import { store } from './store'

/** What the draws play: the tag by which a file is asked for, where the store keeps it, and its name. Three files make a kind of draw. */
const animations = [
  [-1, 'gwCeremonyCircleGifBlob', 'toggleGWCeremonyCircleGifBlob', 'lottery_circle.gif'],
  [-2, 'gwCeremonyPrdGifBlob', 'toggleGWCeremonyPrdGifBlob', 'lottery_prd.gif'],
  [-3, 'gwCeremonyCmyGifBlob', 'toggleGWCeremonyCmyGifBlob', 'lottery_cmy.gif'],
  [-11, 'gw23Ceremony0CircleGifBlob', 'toggleGWCeremony0CircleGifBlob', 'lottery_01_circle.jpg'],
  [-12, 'gw23Ceremony0WinGifBlob', 'toggleGWCeremony0BCmyGifBlob', 'lottery_01_win.gif'],
  [-13, 'gw23Ceremony0LostGifBlob', 'toggleGWCeremony0SCmyGifBlob', 'lottery_01_lost.gif'],
  [-21, 'gwCeremonyAllGifBlob1', 'toggleGWCeremonyAllGifBlob1', 'lottery_1_All.gif'],
  [-22, 'gwCeremonyPrdGifBlob1', 'toggleGWCeremonyPrdGifBlob1', 'lottery_1_prd.gif'],
  [-23, 'gwCeremonyCmyGifBlob1', 'toggleGWCeremonyCmyGifBlob1', 'lottery_1_cmy.gif'],
] as const

type BlobAnswer =
  | [answer: HttpAnswer<Blob>, status: 1, message: '', address: string, tag: number]
  | [answer: null, status: 0, message: string, address: string, tag: number]

/** Fetches a file for a page. Without one it is kept for the draw that the tag names; if that fails, the draw fetches it itself. */
export async function getFileBlobInfo(
  page: { dowithGetFileBlobInfo: (...answer: BlobAnswer) => unknown } | null,
  address: string,
  tag: number,
) {
  if (!page) return keepAnimation(address, tag)
  const answer = (...given: BlobAnswer) => callBack(page, 'dowithGetFileBlobInfo', ...given)
  try {
    answer(await getBlobAPI('获取文件Blob信息', address), 1, '', address, tag)
  } catch (failure) {
    answer(null, 0, JSON.stringify(failure), address, tag)
  }
}

async function keepAnimation(address: string, tag: number) {
  const action = animations.find(([known]) => known === tag)?.[2]
  // Not through the server client: it would tell the user of a failure that he need not know.
  const answer = await http.send({ url: address, responseType: 'blob' }).catch(() => null)
  if (action && answer?.status === 200 && (answer.data as Blob).size) store[action](answer.data as Blob)
}

/** One kind after the other, each unless the store has all of it. */
export function preloadDrawAnimations() {
  ;[600, 800, 1200].forEach((delay, kind) =>
    setTimeout(() => {
      const files = animations.slice(kind * 3, kind * 3 + 3)
      if (files.every(([, field]) => store.sidebar[field])) return
      files.forEach(([tag, , , name]) => getFileBlobInfo(null, `${store.sidebar.DataUrl}/images/${name}`, tag))
    }, delay),
  )
}
