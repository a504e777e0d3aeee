import { createPinia, setActivePinia } from 'pinia'

/** One instance, for pages and for what runs outside of them. Every store imports it before it is first used. */
export const pinia = createPinia()
setActivePinia(pinia)
