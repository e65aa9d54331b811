import { shallowRef } from 'vue'

/** What the mask tells those who cannot see it; nothing while it is hidden. */
export const alertContent = shallowRef<string>()

/** Covers the page while an answer is awaited. One close takes the mask away, however often it was opened. */
export const comLoading = {
  showComponent: (text = '') => void (alertContent.value = text.trim() || '正在加载中......'),
  closeComponent: () => void (alertContent.value = undefined),
}
