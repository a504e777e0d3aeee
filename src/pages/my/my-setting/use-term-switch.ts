import { ref } from 'vue'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import { toast } from '@/host/notices'
import { storage } from '@/host/storage'

/** Whether chats explain the community's terms: on until somebody has switched it off. */
export function useTermSwitch() {
  const { askConfirm } = usePageShell()
  const isOn = ref(storage.get('shuyuStatus') !== false)

  function set(on: boolean) {
    isOn.value = on
    storage.set('shuyuStatus', on)
    toast(on ? '术语词典功能已开启' : '术语词典功能已关闭')
  }

  const question = {
    title: '关闭术语词典',
    renderContent: '将不会在聊天框内进行术语提示，<br>你可以随时再打开该功能，<br>是否关闭？',
  }
  const toggle = async () => (!isOn.value || (await askConfirm(question))) && set(!isOn.value)

  return { isOn, toggle }
}
