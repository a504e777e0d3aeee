import { createApp, h } from 'vue'

createApp({ render: () => h('main', '云栖屿') }).mount('#app')
