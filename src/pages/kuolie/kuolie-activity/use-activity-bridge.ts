import type { Ref } from 'vue'
import { request } from '@/api/http-client'
import { requestOnce } from '@/api/request-once'
import { ResultCode } from '@/base/enums'
import { useWebPage } from '@/components/web-page/use-web-page'
import { hideLoading, toast } from '@/host/notices'
import { page } from '@/host/pages'
import type { WebMessage } from '@/host/web-frame'
import { useUserStore } from '@/stores/user'

/** A path at the own back end: browsers take a second slash, also one that leans back, for the name of another host. */
const isOwnPath = (path: unknown): path is string =>
  typeof path === 'string' && /^\/(?![/\\])[\w\-./?=&%,:~+@]*$/.test(path)

/** As these pages read it: percent signs don't survive every phone's way into a page. */
const encodeAnswer = (answer: unknown) => encodeURIComponent(JSON.stringify(answer)).replaceAll('%', '[/100]')

interface Question {
  /** By which the page knows the answer; without it nobody waits for one. */
  callbackFun?: string
  httpUrl?: unknown
  httpParams?: Record<string, unknown>
  httpData?: Record<string, unknown>
}

/** In set-up: shows an activity of the operator in the element, and answers what it asks of the app. */
export function useActivityBridge(container: Ref<HTMLElement | null>, address: string) {
  const store = useUserStore()
  const { shown, view, load } = useWebPage(container, address, hear)
  const { isInFront, back } = page()

  /** Only a page of the operator hears it: whatever has taken its place meanwhile does not. */
  const answer = ({ callbackFun }: Question, outcome: { res: unknown } | { err: unknown }) =>
    callbackFun && void view.value?.call('appCallback', encodeAnswer({ callbackFun, ...outcome }))

  async function ask(question: Question, send: (path: string) => Promise<unknown>) {
    const { httpUrl } = question
    if (!httpUrl) return
    if (!isOwnPath(httpUrl)) return answer(question, { err: { code: ResultCode.ERR_AUTH, message: '请求地址无效' } })
    await send(httpUrl).then(
      res => answer(question, { res }),
      err => answer(question, { err }),
    )
  }

  /** What is for the operator's own pages alone. */
  const own: Record<string, (question: Question) => unknown> = {
    getuserrole(question) {
      const { userSig, ...user } = store.user // the key to the user's messages stays here
      answer(question, { res: { userRole: store.userRole, user, planet: store.planet } })
    },
    httpget: question => ask(question, path => request('GET', path, question.httpParams ?? {})),
    httppost: question => ask(question, path => requestOnce(path, question.httpData ?? {})),
  }

  const anybodys: Record<string, (params: any) => unknown> = {
    onmounted: hideLoading,
    goback: () => isInFront() && back(),
    toast: params => params && toast(String(params.title ?? ''), { ms: params.duration, icon: params.icon }),
  }

  function hear({ action, params, own: isOwn }: WebMessage) {
    if (Object.hasOwn(anybodys, action)) void anybodys[action]!(params)
    else if (isOwn && Object.hasOwn(own, action)) void own[action]!(params ?? {})
  }

  return { shown, load }
}
