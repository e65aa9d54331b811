import { createApp } from 'vue'
import 'vant/es/style/base.css'
import './components/theme.css'
import { askForLogins } from './core/admission'
import { takeReturn } from './core/returned'
import { router } from './core/router'
import { pinia } from './core/store'
import { afterLoad } from './core/timing'
import { loadToastAhead } from './core/toast'
import App from './shell/App.vue'
import { endLoops, followEarlyTaps } from './shell/backStack'
import { showNextPageOnTheWay } from './shell/onTheWay'
import { addScreens, loadPageListAhead } from './shell/screens'
import { startClient } from './shell/start'
import { keepTabBar } from './shell/tabBar'

declare global {
  interface Window {
    /** index.html has the styles loaded beside the frame. */
    styled?: Promise<unknown>
  }
}

/** Between two steps the browser paints and answers the user: each is short, all of them in one go would not be. */
const pause = () => new Promise(done => setTimeout(done))

async function start() {
  takeReturn()
  followEarlyTaps()
  await pause()
  startClient()
  await pause()
  addScreens()
  askForLogins()
  endLoops()
  showNextPageOnTheWay()
  keepTabBar(document.getElementById('tabs')!)
  await pause()
  const app = createApp(App).use(pinia).use(router)
  // The frame of index.html stays until the first page can take its place. Where that fails the user is told.
  await Promise.all([router.isReady().catch(() => undefined), window.styled])
  await pause()
  app.mount('#app')
  afterLoad(loadToastAhead, 1000)
  afterLoad(loadPageListAhead, 1000)
}
void start()
