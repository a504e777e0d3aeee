import { useRecord } from '@/components/controls/use-record'
import { toast } from '@/host/notices'

interface Options<Item> {
  read: () => Promise<Item[]>
  /** Puts an item behind another, or first. */
  save: (item: Item, target?: Item) => Promise<unknown>
}

/** Items that their user puts in order. Each move shows at once and is kept after the one before it. */
export function useOrder<Item extends { id: string }>({ read, save }: Options<Item>) {
  const record = useRecord(read, { once: true })
  const { data: items } = record

  let saving = Promise.resolve()
  let waiting = 0
  let isRefused = false

  async function keep(item: Item, target?: Item) {
    await save(item, target).catch(() => (isRefused = true))
    if (--waiting || !isRefused) return
    // What is kept is known to the back end alone.
    isRefused = false
    toast('排序失败，请重试')
    items.value = await read().catch(() => items.value)
  }

  function move({ fromIndex, toIndex }: { fromIndex: number; toIndex: number }) {
    if (fromIndex === toIndex) return
    const item = items.value![fromIndex]!
    const after = items.value!.toSpliced(fromIndex, 1).toSpliced(toIndex, 0, item)
    items.value = after
    waiting++
    saving = saving.then(() => keep(item, after[toIndex - 1]))
  }

  return { record, move }
}
