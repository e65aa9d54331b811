/*
 * Mounts the upload control alone on a page, takes its `type` from the query and shows a picture
 * for each result it returns.
 */
import { createApp, defineComponent, h, ref } from 'vue'
import '@/components/theme.css'
import type { UploadResult } from '@/components/forms/pictureUpload'
import UploadQZVCtrl from '@/components/forms/UploadQZVCtrl.vue'
import { pinia, store } from '@/core/store'

/** A form that shows the uploaded pictures. */
const Form = defineComponent(() => {
  const pictures = ref<string[]>([])
  // When there is no `fileUrl`, `msg` takes its place as the picture's source.
  const onOnReturn = ({ fileUrl, msg }: UploadResult) => void pictures.value.push(fileUrl || msg)
  // Without the parameter `get` returns null, which becomes type 0.
  const type = Number(new URLSearchParams(location.search).get('type'))
  return () => [
    h(UploadQZVCtrl, { type, onOnReturn }, { default: () => h('button', { style: 'width: 160px; height: 120px' }, '营业执照') }),
    pictures.value.map(src => h('img', { src, width: 160 })),
  ]
})

store.toggleAPIURL()
createApp(Form).use(pinia).mount('#app')
