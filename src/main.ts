import './host/older-phones'
import { createApp } from 'vue'
import { loadOperations } from './api'
import { timeout } from './base/timing'
import AppFrame from './components/app-frame/app-frame.vue'
import { launch } from './core/app'
import { ENTRY_PAGE, routes, tabBarSettings } from './core/routes'
import { noteFault } from './host/faults'
import './host/missing-pictures'
import './host/mouse'
import { startPages } from './host/page-stack'
import { recallStorage } from './host/storage'
import { tabBar } from './host/tab-bar'
import EntryPage from './pages/common/index.vue'
import { pinia } from './stores/pinia'
import './styles/index.css'

/** Read while the app's frame is drawn. */
const recalled = recallStorage()
tabBar.setUp(tabBarSettings)
const frame = createApp(AppFrame).use(pinia)
frame.config.errorHandler = error => {
  console.error(error)
  noteFault(error)
}
frame.mount('#app')

/** A file that a weak network has lost is asked for until it comes. */
const insist = <Module>(load: () => Promise<Module>): Promise<Module> =>
  load().catch(() => timeout(2).then(() => insist(load)))

/** The other pages, and what they ask of the back end, come beside the first one. */
const table = insist(() => Promise.all([import('./page-table'), loadOperations()])).then(([table]) => table)
void startPages({
  routes,
  entry: ENTRY_PAGE,
  load: async path => (path === ENTRY_PAGE ? EntryPage : (await table).loadPage(path)),
})

async function start() {
  await Promise.all([recalled, insist(() => import('./host/question-controls'))]) // a question must not wait for the network
  void insist(() => import('./styles/later.css'))
  launch()
}

void start()
void table.then(({ registerSubjects }) => registerSubjects())
