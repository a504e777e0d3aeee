/** Each comes with the first question. */
export const dialogs = {
  confirm: () => import('./c-dlg-info.vue'),
  actions: () => import('./choose-actions.vue'),
}
