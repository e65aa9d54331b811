/*
 * Fetches a GIF as a blob and shows it by an object URL, and draws a picture on a canvas that is
 * then turned into a blob. The steps share state: `showGif` shows nothing before `fetchGif` has
 * succeeded, and `copy` takes whatever `draw` last left on the canvas.
 */
import { onScopeDispose, ref } from 'vue'
import { getSysImgUrl } from '@/core/pictures'
import { getBlobAPI } from '@/core/requestApi'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { type Experiment, log, samples } from './bench'

/** What a web view can do with pictures: draw them, copy them, show a file that it has fetched. */
export function usePictures() {
  const mygif = ref('')
  let myGifBlob: Blob | undefined
  async function fetchGif() {
    const answer = await getBlobAPI('获取文件Blob信息', `${store.sidebar.DataUrl}/images/lottery_circle.gif`).catch(() => undefined)
    if (!answer) return toast('获取文件Blob信息失败！')
    myGifBlob = answer.data
    log('生成blob', myGifBlob.type)
  }
  // An object URL keeps its blob in memory until it is revoked, so the old one goes before a new
  // one is made, and the last one with the scope.
  const free = () => URL.revokeObjectURL(mygif.value)
  function showGif() {
    free()
    if (myGifBlob) mygif.value = URL.createObjectURL(myGifBlob)
  }
  onScopeDispose(free)

  const mycanvas = document.createElement('canvas')
  async function draw() {
    // `crossOrigin` is set before `src`, so that the request is already made with CORS. A picture
    // from another origin without it would taint the canvas, and `toBlob` would throw.
    const picture = Object.assign(new Image(), { crossOrigin: 'anonymous', src: getSysImgUrl(samples.picture) })
    await picture.decode()
    // Setting the size of a canvas clears it, so this comes before the drawing.
    Object.assign(mycanvas, { width: picture.naturalWidth, height: picture.naturalHeight })
    mycanvas.getContext('2d')!.drawImage(picture, 0, 0)
  }
  const copy = () => mycanvas.toBlob(copied => log('canvas', copied?.size ?? 0))

  const experiments: Experiment[] = [
    ['生成blob', fetchGif],
    ['显示GIF', showGif],
    ['下载图片', () => draw().then(copy)],
    ['canvas绘图', draw],
    ['fdasf', copy],
  ]
  return { mygif, experiments }
}
