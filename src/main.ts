import './styles/index.css'
import { createApp, h } from 'vue'

createApp({ render: () => h('main', '云栖屿') }).mount('#app')
void import('./styles/later.css')
