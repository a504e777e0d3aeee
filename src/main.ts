import { createApp, type Component } from 'vue'
import AppFrame from './components/app-frame/app-frame.vue'
import { ENTRY_PAGE, routes, tabBarSettings } from './core/routes'
import { app, network } from './host/app'
import { events } from './host/events'
import { startPages } from './host/page-stack'
import { tabBar } from './host/tab-bar'
import { pinia } from './stores/pinia'
import './styles/index.css'

const views = import.meta.glob<{ default: Component }>([
  './pages/*/*.vue',
  './pages/common/components/u-avatar-cropper/u-avatar-cropper.vue',
])
/** What the app shows above its pages, by subject. */
const overlays = import.meta.glob(['./components/*/overlays.ts', './features/*/overlays.ts'])
const unbuilt = () => import('./components/app-frame/unbuilt-page.vue')

// Controls listen to fingers; on a computer the mouse plays one.
void import('@vant/touch-emulator')

tabBar.setUp(tabBarSettings)
createApp(AppFrame).use(pinia).mount('#app')
void startPages({
  routes,
  entry: ENTRY_PAGE,
  load: async path => (await (views[`./${path}.vue`] ?? unbuilt)()).default,
})
// The first page shows while the rest is still loading.
void import('./core/app').then(
  ({ launch }) => {
    void import('./styles/later.css')
    void import('./host/question-controls') // a question must not wait for the network
    Object.values(overlays).forEach(register => void register())
    return launch()
  },
  // A lost network: only a new start asks for the missing script again.
  () => {
    events.on('STARTUP_NO_NETWORK', app.restartIfReachable)
    network.onChange(({ isConnected }) => isConnected && app.restartIfReachable())
  },
)
