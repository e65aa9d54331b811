import { createApp, defineComponent, h } from 'vue'
import '@/components/theme.css'
import PagedList from '@/components/lists/PagedList.vue'
import { usePagedList } from '@/components/lists/pagedList'
import ShopCard from '@/components/shops/ShopCard.vue'
import type { ShopRow } from '@/components/shops/shopRows'
import { pinia, store } from '@/core/store'

/** Ten thousand shops in one answer: what no server sends and every list must bear. */
const shops = Array.from({ length: 10_000 }, (_, id) => {
  const picture = '/sample/shop/red~pot-of-food~cut-of-meat~beer-mug.png'
  return { id, companyName: `门店 ${id}`, companyLogo: picture, ccnt: id, distance: `${id}m`, lable: ['可停车', '深夜营业'] } as ShopRow
})

store.toggleAPIURL()
createApp(
  defineComponent(() => {
    const list = usePagedList(async () => ({ data: shops }), { size: Infinity })
    return () => h(PagedList<ShopRow>, { list }, { default: ({ row }: { row: ShopRow }) => h(ShopCard, { shop: row }) })
  }),
)
  .use(pinia)
  .mount('#app')
