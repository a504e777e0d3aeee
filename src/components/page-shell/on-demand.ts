// What a shell can do without until something happens on its page.
export { arrive, showWaitingAdventure } from './arrival'

/** Each comes with the first question. */
export const dialogs = {
  confirm: () => import('./c-dlg-info.vue'),
  actions: () => import('./choose-actions.vue'),
  newRole: () => import('./star-new-role-modal.vue'),
  newbie: () => import('./star-newbee-modal.vue'),
  adventure: () => import('./popup-adventure.vue'),
  teenMode: () => import('./teen-mode-popup.vue'),
}
