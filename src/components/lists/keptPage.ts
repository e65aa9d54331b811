import { onActivated, onScopeDispose, ref } from 'vue'
import { useRoute } from 'vue-router'
import { forgetPlace, router } from '@/core/router'

/**
 * A kept page shows its rows and its place again when the user comes back from one of its own detail pages (by route name);
 * from anywhere else it starts anew. Answers whether the page shows what it kept.
 */
export function useKeptPage(details: string[], startAnew: () => void) {
  const { name } = useRoute()
  const isUseCache = ref(false)
  let isNew = true
  onScopeDispose(
    router.beforeResolve((to, from) => {
      if (to.name !== name || from.name === name) return
      isUseCache.value = details.includes(String(from.name))
      if (!isUseCache.value) forgetPlace(name)
    }),
  )
  onActivated(() => {
    if (!isNew && !isUseCache.value) startAnew()
    isNew = false
  })
  return isUseCache
}
