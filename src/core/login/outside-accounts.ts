import { reactive } from 'vue'
import { globalData } from '@/base/global-data'
import { HostError } from '@/host/error'
import { toast } from '@/host/notices'
import { signIn, type SignInAnswer, type SignInProvider } from '@/host/sign-in'

type Provider = Awaited<ReturnType<typeof signIn.providers>>[number]

/** Which outside accounts this phone can sign in with. */
export function useOAuthService() {
  const isAndroid = globalData.systemInfo.platform === 'android'
  const oauth = reactive({
    showWeixin: isAndroid,
    wxService: undefined as Provider | undefined,
    showQQ: isAndroid,
    showApple: false,
    appleService: undefined as Provider | undefined,
  })

  const follow = (providers: Provider[]) => {
    const find = (id: SignInProvider) => providers.find(provider => provider.id === id)
    const isUsable = (provider?: Provider) => Boolean(provider && (isAndroid || provider.installed))
    oauth.wxService = find('weixin')
    oauth.appleService = find('apple')
    oauth.showWeixin = isUsable(oauth.wxService)
    oauth.showQQ = isUsable(find('qq'))
    oauth.showApple = Boolean(oauth.appleService)
  }
  signIn.providers().then(follow, () => {})
  return { oauth }
}

const WEIXIN_MISSING: unknown[] = [-1001, -1002, -8]
const names = { weixin: '微信', qq: 'QQ', apple: '苹果' }

/** Asks the outside service who the user is. Answers nothing when that fails; the user knows why by then. */
export async function askOutsideAccount<Answer extends SignInAnswer>(
  id: SignInProvider,
  purpose: '登录' | '绑定' = '登录',
): Promise<Answer | undefined> {
  try {
    return (await signIn.login(id)) as Answer
  } catch (error) {
    const isMissing = id === 'weixin' && WEIXIN_MISSING.includes((error as HostError).code)
    toast(isMissing ? '请先安装并登录微信' : `${names[id]}${purpose}失败`)
  }
}
