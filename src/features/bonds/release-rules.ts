import type { ConfirmDialogOptions } from '@/components/page-shell/c-dlg-info.vue'

/** Long enough to read the rules. */
const SECONDS = 5

/** What ends a tie between roles is asked after its rules, for `askConfirm`. They are the app's own words. */
export const afterRules = (rules: string[]): ConfirmDialogOptions => ({
  title: '温馨提示',
  renderContent: `<ul style="text-align: left">${rules.map(rule => `<li>${rule}</li>`).join('')}</ul>`,
  disabledDuration: SECONDS,
  secondsUnit: 's',
  isMarkClose: false,
})
