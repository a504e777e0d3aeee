import { Toast } from 'vant'
import { createApp, defineAsyncComponent, h, reactive } from 'vue'
import { HostError } from './error'
import { storedTheme } from './storage'

interface ToastOptions {
  ms?: number
  icon?: 'none' | 'success' | 'error'
  /** Blocks taps while it shows. */
  mask?: boolean
}

interface ModalOptions {
  title?: string
  content?: string
  confirmText?: string
  cancelText?: string
  showCancel?: boolean
}

// Popups of pages end at 12200; a toast lies above everything.
const LAYER = { sheet: 14000, modal: 15000, loading: 19000, toast: 20000 }
const TOAST_TYPES = { none: 'text', success: 'success', error: 'fail' } as const

// Questions are rare: their controls come with the first one.
const ActionSheet = defineAsyncComponent(async () => (await import('./question-controls')).ActionSheet)
const Dialog = defineAsyncComponent(async () => (await import('./question-controls')).Dialog)

const shown = reactive({
  theme: 'light',
  toast: { show: false, message: '', type: 'text' as (typeof TOAST_TYPES)[keyof typeof TOAST_TYPES], mask: false },
  loading: { show: false, message: '', mask: false },
  waits: 0,
  modal: { show: false } as { show: boolean } & ModalOptions,
  sheet: { show: false, labels: [] as string[] },
})

/** Who waits for an answer; null = dismissed. */
let answerModal: (confirmed: boolean) => void = () => {}
let answerSheet: (index: number | null) => void = () => {}

function closeModal(confirmed: boolean) {
  shown.modal.show = false
  answerModal(confirmed)
}

function closeSheet(index: number | null) {
  shown.sheet.show = false
  answerSheet(index)
}

const TOAST_LOOK = {
  // Lighter than the dark theme's cards, on which its words would else stand among theirs.
  '--van-toast-background': 'rgb(70 70 84 / 96%)',
  '--van-toast-radius': '12px',
  '--van-toast-default-width': '128px',
  '--van-toast-default-min-height': '0',
}

const Notices = () => {
  const { toast, modal, sheet } = shown
  const loading = shown.waits ? { show: true, message: WAITING, mask: true } : shown.loading
  return h('div', { class: ['c-page-dialog', shown.theme], style: TOAST_LOOK }, [
    sheet.labels.length > 0 &&
      h(ActionSheet, {
        show: sheet.show,
        actions: sheet.labels.map(name => ({ name })),
        cancelText: '取消',
        zIndex: LAYER.sheet,
        closeOnPopstate: false,
        transitionAppear: true,
        onSelect: (_action: unknown, index: number) => closeSheet(index),
        'onUpdate:show': () => closeSheet(null),
      }),
    modal.confirmText &&
      h(Dialog, {
        show: modal.show,
        title: modal.title,
        message: modal.content,
        confirmButtonText: modal.confirmText,
        cancelButtonText: modal.cancelText,
        showCancelButton: modal.showCancel,
        zIndex: LAYER.modal,
        closeOnPopstate: false,
        transitionAppear: true,
        onConfirm: () => closeModal(true),
        onCancel: () => closeModal(false),
      }),
    h(Toast, {
      show: loading.show && !toast.show, // both stand in the middle
      type: 'loading',
      role: 'status',
      message: loading.message,
      forbidClick: loading.mask,
      duration: 0,
      zIndex: LAYER.loading,
    }),
    h(Toast, {
      show: toast.show,
      type: toast.type,
      role: 'status',
      message: toast.message,
      forbidClick: toast.mask || (loading.show && loading.mask),
      duration: 0,
      wordBreak: 'break-word',
      zIndex: LAYER.toast,
    }),
  ])
}

let mounted = false
/** The notices are an app of their own beside the pages: they outlive the page that asked for them. */
function prepare() {
  shown.theme = storedTheme()
  if (mounted) return
  mounted = true
  createApp(Notices).mount(document.body.appendChild(document.createElement('div')))
}

let toastTimer = 0

/** One at a time, the newest wins. */
export function toast(text: string, { ms = 1500, icon = 'none', mask = false }: ToastOptions = {}) {
  prepare()
  clearTimeout(toastTimer)
  shown.toast = { show: true, message: text, type: TOAST_TYPES[icon], mask }
  toastTimer = window.setTimeout(hideToast, ms)
}

export const isToasting = () => shown.toast.show
/** Something is told, asked or waited for above the pages. */
export const isNoticeOpen = () =>
  [shown.toast, shown.loading, shown.modal, shown.sheet].some(({ show }) => show) || shown.waits > 0 || isCovered()

export function hideToast() {
  shown.toast.show = false
}

/** Not counted: the first `hideLoading` ends it. */
export function showLoading(text = '', mask = true) {
  prepare()
  shown.loading = { show: true, message: text, mask }
}

export function hideLoading() {
  shown.loading.show = false
}

const UNNOTICED = 200
const WAITING = '加载中'

let giveUp: (() => void) | undefined

/**
 * For a wait that is mostly too short to be told of. Answers how to end it: no `hideLoading` does. With `onGiveUp` the
 * back key ends what is waited for.
 */
export function showWait(onGiveUp?: () => void) {
  if (onGiveUp) giveUp = onGiveUp
  let isShown = false
  const timer = setTimeout(() => {
    prepare()
    isShown = true
    shown.waits++
    if (!shown.loading.show) shown.loading.message = WAITING // it keeps its text while it fades away
  }, UNNOTICED)
  return () => {
    clearTimeout(timer)
    if (isShown) shown.waits--
    isShown = false // who has left a wait ends it, and so does the answer
    if (giveUp === onGiveUp) giveUp = undefined
  }
}

/** Covers the page until the work has ended. The back key leaves the wait, and the work goes on. */
export function waitWith<Result>(work: Promise<Result>) {
  const end = showWait(() => end())
  return work.finally(end)
}

/** False when nothing is waited for, or the wait has to be. */
export function giveUpWait() {
  if (!giveUp) return false
  giveUp()
  return true
}

/** Answers false when it is dismissed, also by a newer one. */
export function modal({ title, content, confirmText = '确定', cancelText = '取消', showCancel = true }: ModalOptions) {
  prepare()
  answerModal(false)
  shown.modal = { show: true, title, content, confirmText, cancelText, showCancel }
  return new Promise<boolean>(resolve => (answerModal = resolve))
}

/** Answers the index of the chosen label and rejects as cancelled when it is dismissed, also by a newer one. */
export function actionSheet(labels: string[]) {
  prepare()
  answerSheet(null)
  shown.sheet = { show: true, labels }
  return new Promise<number>((resolve, reject) => {
    answerSheet = index =>
      index === null ? reject(new HostError('showActionSheet:fail cancel', { cancelled: true })) : resolve(index)
  })
}

let closeCover: (() => void) | undefined
/** For what covers the pages without being one of them, such as a picture shown large; nothing when it has closed. */
export const setCover = (close?: () => void) => void (closeCover = close)
export const isCovered = () => closeCover !== undefined

/** The back key ends an open notice or cover before it leaves the page. False when none was open. */
export function dismissNotice() {
  const { modal, sheet } = shown
  if (giveUpWait()) return true
  if (modal.show) closeModal(false)
  else if (sheet.show) closeSheet(null)
  else if (closeCover) closeCover()
  else return false
  return true
}
