/** Each is loaded when it is first needed. */
export const dialogs = {
  confirm: () => import('./c-dlg-info.vue'),
  actions: () => import('./choose-actions.vue'),
}
