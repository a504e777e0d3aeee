import type { Component } from 'vue'

// Every page and every subject makes these longer, so they are no part of what the first page waits for.

const views = import.meta.glob<{ default: Component }>([
  './pages/*/*.vue',
  './pages/common/components/u-avatar-cropper/u-avatar-cropper.vue',
])
const unbuilt = () => import('./components/app-frame/unbuilt-page.vue')

export const loadPage = async (path: string) => (await (views[`./${path}.vue`] ?? unbuilt)()).default

/** What the app shows above its pages, by subject. */
const overlays = import.meta.glob(['./components/*/overlays.ts', './features/*/overlays.ts'])

export const registerOverlays = () => Object.values(overlays).forEach(register => void register())
