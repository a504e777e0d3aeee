import type { Component } from 'vue'
import { whenSignedIn } from './core/session'

// Every page and every subject makes these longer, so they are no part of what the first page waits for.

type Views = Record<string, () => Promise<{ default: Component }>>

/** Those without a route in a released app (`core/routes.ts`): its build doesn't have them either. */
const forDevelopers: Views =
  import.meta.env.VITE_ENV === 'prod'
    ? {}
    : import.meta.glob<{ default: Component }>([
        './pages/common/{debug,cos-upload}.vue',
        './pages/test/{gallery,reveal-card-demo,canvas-poster-demo}.vue',
      ])

const views: Views = {
  ...forDevelopers,
  ...import.meta.glob<{ default: Component }>([
    './pages/*/*.vue',
    './pages/common/components/u-avatar-cropper/u-avatar-cropper.vue',
    '!./pages/common/{debug,cos-upload}.vue',
    '!./pages/test/{gallery,reveal-card-demo,canvas-poster-demo}.vue',
  ]),
}

export const loadPage = async (path: string) => (await views[`./${path}.vue`]!()).default

/** What the app shows above its pages, by subject. */
const overlays = import.meta.glob(['./components/*/overlays.ts', './features/*/overlays.ts'])

/** What goes on after a kill, by subject. */
const deeds = import.meta.glob('./features/*/deeds.ts')
const loadDeeds = () => Promise.all(Object.values(deeds).map(load => load()))

/** In ms. */
const AGAIN_AFTER = 10_000
/** A file that did not come is asked for again: without it the app would go on with none of these. */
function registerOverlays() {
  const registered = Promise.all(Object.values(overlays).map(register => register()))
  registered.catch(() => setTimeout(registerOverlays, AGAIN_AFTER))
}

/** What somebody has paid for is told, however weak the network is that the app has started on. */
const resume = () =>
  void import('./messaging/deeds/deed')
    .then(({ resumeDeeds }) => resumeDeeds(loadDeeds))
    .catch(() => setTimeout(resume, AGAIN_AFTER))

export function registerSubjects() {
  registerOverlays()
  whenSignedIn(resume)
}
