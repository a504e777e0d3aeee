import { chatApi } from '@/api'
import { globalData } from '@/base/global-data'
import { whenSignedIn } from '@/core/session'
import { useChatStore } from '@/stores/chat'
import { useUserStore } from '@/stores/user'

/** The community's terms, which chats explain: they come with the start-up, and are asked for where they didn't. */
async function loadTerms() {
  await globalData.globalConfigReady
  const { termDictList } = useUserStore().dict
  const terms = termDictList.length ? termDictList : ((await chatApi.getShuyuDic()).data?.dataList ?? [])
  useChatStore().setShuyuDics(terms.map(({ keyword, parseContent }) => ({ key: keyword, value: parseContent })))
}

// Without them a chat is still a chat.
whenSignedIn(() => void loadTerms().catch(() => {}))
