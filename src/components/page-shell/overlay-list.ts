import { defineAsyncComponent, markRaw, shallowReactive, type Component } from 'vue'
import type { Prompt } from '@/core/prompts/prompt'
import { fetchAhead } from '@/host/release'

type Answers = Record<string, (...args: any[]) => unknown>

interface Registration<Content extends object> {
  prompt: Prompt<Content>
  /**
   * Loaded when the prompt first shows. The view gets the prompt's content as props, and `visible`. It emits `close`
   * when it is answered, and `closed` once it has left the screen.
   */
  view: () => Promise<{ default: Component }>
  /** What becomes of the view's events; `close` ends the prompt when nothing else is said. */
  answers?: Answers
}

export interface Overlay {
  id: number
  prompt: Prompt
  load: () => Promise<unknown>
  view: Component
  answers: Answers
}

/** Everything that the shell of the page in front may show for the app, lowest first. */
export const overlays = shallowReactive<Overlay[]>([])

/** Each subject registers its own overlays, in a file `overlays.ts` of its folder. */
export function registerOverlay<Content extends object>({ prompt, view, answers }: Registration<Content>) {
  const loaded = defineAsyncComponent({
    loader: view,
    /** The view was not loaded, so nobody can answer: ends the prompt. The next one tries to load it again. */
    onError(_, __, fail) {
      prompt.end()
      prompt.closed()
      fail()
    },
  })
  const shown = { load: view, view: markRaw(loaded), answers: { close: () => prompt.end(), ...answers } }
  overlays.push({ id: overlays.length, prompt, ...shown })
}

/** Fetches the views of these prompts: they open at once, also when the network is gone. */
export async function fetchOverlays(...prompts: unknown[]) {
  for (const { prompt, load } of overlays) if (prompts.includes(prompt)) await fetchAhead(load)
}
