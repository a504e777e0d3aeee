import { onUnmounted, watch, type Ref } from 'vue'
import { createThrottle } from '@/base/timing'
import { useWebPage } from '@/components/web-page/use-web-page'
import { listen } from '@/host/events'
import { keyboard } from '@/host/keyboard'
import { hideLoading, toast } from '@/host/notices'
import { onBackRequest, onHide, onShow, page, pages, setSwipeBack } from '@/host/pages'
import type { WebMessage } from '@/host/web-frame'
import { useUserStore } from '@/stores/user'
import { createBalancePayment } from './balance-payment'
import type { H5CallbackResult } from './callback-result'
import { openAppPage, openLogin } from './open-app-page'
import { payForPage } from './web-payment'

interface H5BridgeMessage {
  action: string
  params?: unknown
}

/** A page that leaves twice leaves once. */
const LEAVING = 800

/** In set-up: shows a web page in the element and does what it asks of the app. */
export function useWebBridge(container: Ref<HTMLElement | null>, address: string) {
  const store = useUserStore()
  const { shown, view, load } = useWebPage(container, address, hear)
  let isReady = false
  let isShown = true
  let takesBackKey = false
  /** Marquees from before the page could hear. */
  let waiting: H5BridgeMessage[] = []

  const tellTheme = () =>
    view.value?.send({ action: 'themeChanged', params: { theme: store.theme.name === 'light' ? 'light' : 'dark' } })
  const leaveOnce = createThrottle()
  const { isInFront, back } = page()
  /** From beneath another page it would close that one. */
  const leave = () => isInFront() && leaveOnce(() => back(), LEAVING)

  const payFromBalance = createBalancePayment()
  type Payment = (request: any) => Promise<H5CallbackResult | undefined>
  const answering = (pay: Payment) => async (request: { callbackFun?: string } | undefined) => {
    const result = await pay(request ?? {})
    if (result && request?.callbackFun) void view.value?.call(String(request.callbackFun), result)
  }

  /** What is for the operator's own pages alone. */
  const own: Record<string, (params: any) => unknown> = {
    onmounted() {
      hideLoading()
      isReady = true
      tellTheme()
      waiting.forEach(message => view.value?.send(message))
      waiting = []
    },
    setpopgesture: params => allowSwipe(params?.enabled !== false),
    seth5backintercept: params => void (takesBackKey = params?.enabled === true),
    login: openLogin,
    gotofilladdress: () => pages.open('pages/my/shipping-address-edit'),
    houseinvite({ userHouseId, houseName, appearanceImage }: any = {}) {
      if (!userHouseId) return
      const house = { userHouseId, houseName, appearanceImage }
      void pages.open('pages/chat/chat-friend-list', { from: 'house', meroleid: store.userRole.id, ...house })
    },
    navigateto: (params = {}) => openAppPage(params, 'navigateTo'),
    redirect: (params = {}) => openAppPage(params, 'redirectTo'),
    redirectto: (params = {}) => openAppPage(params, 'redirectTo'),
    switchtab: (params = {}) => openAppPage(params, 'switchTab'),
    toast: params => params && toast(String(params.title ?? ''), { ms: params.duration, icon: params.icon }),
    activitypay: answering(payForPage),
    starlightsubscribepay: answering(payForPage),
    balancepayment: answering(payFromBalance),
    anniversarywish: answering(payFromBalance),
  }

  function hear({ action, params, own: isOwn }: WebMessage) {
    if (action === 'goback') leave()
    else if (isOwn && Object.hasOwn(own, action)) void own[action]!(params)
  }

  function allowSwipe(isOn: boolean) {
    setSwipeBack(isOn)
    view.value?.setSwipeBack(isOn)
  }
  // No other page keeps the user in.
  watch(shown, now => {
    if (now !== 'stranger' && now !== 'failed') return
    takesBackKey = false
    allowSwipe(true)
  })

  onShow(() => void (isShown = true))
  onHide(() => void (isShown = false))

  watch(() => store.theme.name, tellTheme)
  onUnmounted(
    keyboard.onHeight(({ height }) => {
      view.value?.send({ action: 'keyboardHeightChanged', params: { height: Math.max(0, Number(height) || 0) } })
    }),
  )
  listen('SHOW_GLOBAL_MARQUEE', (data, giftType, giftLogId) => {
    if (!isShown || !data) return
    const message = { action: 'showGlobalMarquee', params: { data, giftType, giftLogId } }
    if (isReady) view.value?.send(message)
    else waiting.push(message)
  })
  onBackRequest(source => {
    if (source !== 'backbutton' || !takesBackKey) return false
    void view.value?.call('__zovHouseNativeBack').then(isTaken => isTaken || leave())
    return true
  })

  return { shown, load }
}
