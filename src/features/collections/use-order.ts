import { quietly } from '@/api/quietly'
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
  /** In the order that the back end is known to have. */
  let kept: Item[] = []

  const behind = (list: Item[], item: Item, target?: Item) => {
    const others = list.filter(({ id }) => id !== item.id)
    return others.toSpliced(others.findIndex(({ id }) => id === target?.id) + 1, 0, item)
  }

  async function keep(item: Item, target?: Item) {
    await save(item, target).then(
      () => (kept = behind(kept, item, target)),
      () => (isRefused = true),
    )
    if (--waiting || !isRefused) return
    isRefused = false
    toast('排序失败，请重试')
    items.value = await quietly(read).catch(() => kept)
  }

  function move({ fromIndex, toIndex }: { fromIndex: number; toIndex: number }) {
    if (fromIndex === toIndex) return
    if (!waiting++) kept = items.value!
    const item = items.value![fromIndex]!
    const after = items.value!.toSpliced(fromIndex, 1).toSpliced(toIndex, 0, item)
    items.value = after
    saving = saving.then(() => keep(item, after[toIndex - 1]))
  }

  return { record, move }
}
