/*
 * Starts the app's own shell, router and store with three routes for the list pages under test.
 * The orders route asks for `keepAlive`, as its list is returned to.
 */
import { createApp } from 'vue'
import '@/components/theme.css'
import { router } from '@/core/router'
import { pinia, store } from '@/core/store'
import App from '@/shell/App.vue'
import Order from './Order.vue'
import Orders from './Orders.vue'
import Shops from './Shops.vue'

store.toggleAPIURL()
router.addRoute({ path: '/', component: Shops })
router.addRoute({ path: '/orders', name: 'orders', component: Orders, meta: { keepAlive: true } })
router.addRoute({ path: '/order', name: 'order', component: Order })
createApp(App).use(pinia).use(router).mount('#app')
