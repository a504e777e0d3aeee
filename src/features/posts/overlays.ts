/*
 * Importing this sets everything up: each prompt is paired with the view that shows it, loaded by
 * a dynamic import when asked for, and the upkeep of feeds is tied to signing in and out.
 */
import { registerOverlay } from '@/components/page-shell/overlay-list'
import { whenSignedIn, whenSignedOut } from '@/core/session'
import { whenIdle } from '@/host/layout'
import { forgetFeeds } from './feed-cache'
import { tidyFeedPages } from './feed-pages'
import { likeGuide, roleOffer } from './prompts'
import { postMenu, postMove, sharedNote } from './sharing/prompts'

// Taking a role ends the offer with true, closing with no value, so whoever asked can tell them
// apart.
registerOverlay({
  prompt: roleOffer,
  view: () => import('./choose-role-sheet.vue'),
  answers: { chosen: () => roleOffer.end(true), close: () => roleOffer.end() },
})
registerOverlay({ prompt: likeGuide, view: () => import('./like-guide.vue') })
registerOverlay({ prompt: postMenu, view: () => import('./sharing/c-post-share-modal.vue') })
registerOverlay({ prompt: postMove, view: () => import('./sharing/move-post.vue') })
registerOverlay({ prompt: sharedNote, view: () => import('./sharing/shared-note.vue') })
whenSignedIn(() => whenIdle(() => tidyFeedPages().catch(() => {}))) // the next start tries again
whenSignedOut(() => void forgetFeeds().catch(() => {}))
