import { ref, shallowReactive, shallowRef } from 'vue'
import { FIRST_MESSAGES } from './newest-messages'

/** What the window reads of a chat row. */
export interface HistoryRow {
  id: string
  /** The messaging service's message id: the same message may come under it from two sources. */
  messagekey?: string
  time: number
  sequence: string | number
  /** What a card says of its state: either side changes it. */
  extra?: string
  /** Set until the service has the message, also after a failure. */
  _tempId?: string
  status?: string
}

/** A moment in a conversation. */
type HistoryPlace = Pick<HistoryRow, 'time'>

/** Where rows come from. Every list is in reading order, oldest first. */
export interface HistorySource<Row extends HistoryRow> {
  newest(limit: number): Promise<Row[]>
  /** Stored rows up to and including this row's second. */
  before(row: Row, limit: number): Promise<Row[]>
  /** Stored rows from this row's second on. */
  after(row: HistoryPlace, limit: number): Promise<Row[]>
  /** The back end's rows before this one, or its newest. `end`: there are none before these. */
  fetchBefore(row: Row | undefined, limit: number): Promise<{ rows: Row[]; end: boolean }>
  /** Whether messages are missing on the device between two rows that stand next to each other. */
  hasGap?(older: Row, newer: Row): boolean
}

/** In seconds. A message may reach the store after one that was sent later, so the newest rows are read again. */
const OVERLAP = 10

const isSending = (row: HistoryRow) => Boolean(row._tempId)

/** Such a message stands at the newest end; one that has failed stays where it was written. */
const isOnItsWay = (row: HistoryRow) => isSending(row) && row.status !== 'failed'

const inReadingOrder = (a: HistoryRow, b: HistoryRow) =>
  Number(isOnItsWay(a)) - Number(isOnItsWay(b)) ||
  (isOnItsWay(a) ? 0 : a.time - b.time) ||
  Number(isSending(a)) - Number(isSending(b)) ||
  Number(a.sequence) - Number(b.sequence)

/** In place, so that the row keeps its view. */
const takeStoredForm = (row: HistoryRow, stored: Partial<HistoryRow>) => Object.assign(row, stored, { _tempId: '' })

/**
 * The part of a conversation that a chat page shows. It prefers what is on the device and asks the back end where the
 * device runs out or has a hole; a stored row is never hidden because the back end has none or can't be reached.
 */
export function createHistoryWindow<Row extends HistoryRow>(source: HistorySource<Row>, pageSize = FIRST_MESSAGES) {
  /** Oldest first. Rows are reactive one by one, so that a sent message can change in place. */
  const rows = shallowRef<Row[]>([])
  const loadingOlder = ref(false)
  /** The back end could not be asked for what is older than the device's own rows. */
  const missesOlder = ref(false)
  /** Nothing older exists, neither here nor at the back end. */
  const reachedStart = ref(false)
  /** False while the window stands in the past, opened by `openAt`, with newer rows left out. */
  const reachedNewest = ref(true)

  /** Ids of rows that the user has removed: the store may have them a while longer. */
  const removed = new Set<string>()
  /** Counts openings: what was asked for an earlier one is dropped when it arrives. */
  let generation = 0
  /** The first rows are still being read. */
  let isOpening = true
  let refreshing: Promise<Row[]> | undefined
  let refreshAgain = false
  /** The earliest second from which something new is known to have been stored. */
  let newsSince = Infinity

  function merge(incoming: Row[]): Row[] {
    const sending = new Map(rows.value.filter(isSending).map(row => [row.messagekey, row]))
    const stored = new Map(rows.value.filter(row => !isSending(row)).map(row => [row.id, row]))
    const known = new Set([...stored.values()].flatMap(row => [row.id, row.messagekey]))
    const added: Row[] = []
    let hasArrived = false
    for (const row of incoming) {
      const shown = stored.get(row.id)
      if (shown) shown.extra = row.extra
      if (removed.has(row.id) || known.has(row.id) || (row.messagekey && known.has(row.messagekey))) continue
      known.add(row.id)
      const sent = row.messagekey && sending.get(row.messagekey)
      if (sent) {
        // The store has the message before its send was answered.
        takeStoredForm(sent, row)
        hasArrived = true
      } else added.push(shallowReactive(row) as Row)
    }
    if (added.length || hasArrived) rows.value = [...rows.value, ...added].sort(inReadingOrder)
    return added
  }

  const oldest = () => rows.value.find(row => !isSending(row))

  function start(atNewest: boolean) {
    generation++
    isOpening = true
    loadingOlder.value = false
    missesOlder.value = false
    reachedStart.value = false
    reachedNewest.value = atNewest
    return generation
  }

  /** Shows the newest rows; messages that are being sent stay. */
  async function open() {
    const mine = start(true)
    const found = await source.newest(pageSize)
    if (mine !== generation) return
    isOpening = false
    rows.value = rows.value.filter(isSending)
    merge(found)
    if (found.length < pageSize / 2) void loadOlder()
  }

  /** Shows the past from a message on, which becomes the first row. */
  async function openAt(row: HistoryPlace) {
    const mine = start(false)
    const found = await source.after(row, pageSize)
    if (mine !== generation) return
    isOpening = false
    rows.value = []
    merge(found)
    reachedNewest.value = found.length < pageSize
  }

  /** Stored rows before the window, oldest first. `more`: there may be further ones. */
  async function storedBefore(edge: Row): Promise<{ fresh: Row[]; more: boolean }> {
    const known = new Set(rows.value.map(row => row.id))
    for (let limit = pageSize + 1; ; limit *= 2) {
      const found = await source.before(edge, limit)
      const fresh = found.filter(row => !known.has(row.id))
      const more = found.length === limit
      // A second that holds more messages than a page answers known rows only: ask for more of it.
      if (fresh.length || !more) return { fresh, more }
    }
  }

  /** The back end's rows before a row: pages on while it answers only what is known. */
  async function fetchNewTo(edge: Row | undefined) {
    const known = new Set(rows.value.map(row => row.id))
    for (let from = edge; ;) {
      const page = await source.fetchBefore(from, pageSize)
      if (page.end || !page.rows.length) return { rows: page.rows, end: true }
      if (page.rows.some(row => !known.has(row.id))) return page
      from = page.rows[0]
    }
  }

  async function readOlder(isCurrent: () => boolean) {
    const edge = oldest()
    const { fresh, more } = edge ? await storedBefore(edge) : { fresh: [], more: false }
    const chain = edge ? [...fresh, edge] : fresh
    const gap = chain.findLastIndex((row, index) => index > 0 && source.hasGap?.(chain[index - 1]!, row))
    if (gap < 0 && (more || fresh.length >= pageSize / 2)) return void (isCurrent() && merge(fresh))
    // The back end continues where the device runs out, or fills the newest hole first.
    const from = gap < 0 ? chain[0] : chain[gap]
    const fetched = await fetchNewTo(from).catch(() => undefined)
    if (!isCurrent()) return
    missesOlder.value = !fetched
    if (!fetched) return void merge(fresh)
    const first = fetched.rows[0]
    const joined = fetched.end || !first ? fresh : fresh.filter(row => inReadingOrder(row, first) >= 0)
    merge([...fetched.rows, ...joined])
    reachedStart.value = fetched.end && !more
  }

  async function loadOlder(): Promise<void> {
    if (isOpening || loadingOlder.value || reachedStart.value) return
    loadingOlder.value = true
    const mine = generation
    const isCurrent = () => mine === generation
    try {
      await readOlder(isCurrent)
    } finally {
      if (isCurrent()) loadingOlder.value = false
    }
  }

  /** The newest row before which nothing can be missing. */
  function surelyRead(since: number) {
    const read = rows.value.filter(row => !isSending(row))
    return read.findLast(row => row.time < Math.min(since, read.at(-1)!.time - OVERLAP)) ?? read[0]
  }

  /** Everything stored since, or from the newest row on, at most about `limit` rows. Answers the new ones. */
  async function readNewer(limit: number, since = Infinity): Promise<Row[]> {
    const mine = generation
    for (let size = limit; ; size *= 2) {
      const edge = surelyRead(since)
      const found = edge ? await source.after(edge, size) : await source.newest(size)
      if (mine !== generation) return []
      const added = merge(found)
      if (found.length < size) reachedNewest.value = true
      if (added.length || found.length < size) return added
    }
  }

  /** Newer rows of a window that stands in the past. */
  async function loadNewer() {
    if (!isOpening && !reachedNewest.value) await readNewer(pageSize)
  }

  async function readAllNew(): Promise<Row[]> {
    const added: Row[] = []
    try {
      for (let page: Row[]; ; added.push(...page)) {
        refreshAgain = false
        page = await readNewer(pageSize, newsSince)
        if (page.length || refreshAgain) continue
        // Kept until here: after a failure the next refresh looks for them too.
        newsSince = Infinity
        return added
      }
    } finally {
      refreshing = undefined // at once: who comes from here on starts a new run
    }
  }

  /**
   * Takes in what was stored since the last time; answers the new rows. `received` are the messages that are known to
   * have come: they may be older than the newest rows shown. Calls that come meanwhile join the running one.
   */
  function refresh(received: { time: number }[] = []): Promise<Row[]> {
    if (!reachedNewest.value) return Promise.resolve([])
    newsSince = Math.min(newsSince, ...received.map(({ time }) => time))
    if (refreshing) {
      refreshAgain = true
      return refreshing
    }
    return (refreshing = readAllNew())
  }

  /** Shows a message that is being sent, below the newest ones; one that has failed where it was written. */
  function add(row: Row): Row {
    const shown = shallowReactive(row) as Row
    // The phone's clock may be slow.
    if (isOnItsWay(row)) shown.time = Math.max(row.time, rows.value.findLast(other => !isSending(other))?.time ?? 0)
    rows.value = [...rows.value, shown].sort(inReadingOrder)
    return shown
  }

  function remove(row: Row) {
    removed.add(row.id)
    rows.value = rows.value.filter(other => other !== row && other.id !== row.id)
  }

  /** Brings back a row that was removed. */
  function restore(row: Row) {
    removed.delete(row.id)
    rows.value = [...rows.value, row].sort(inReadingOrder)
  }

  /** Nothing that was said so far is shown again. */
  function clear() {
    start(true)
    reachedStart.value = true
    rows.value = []
  }

  /** Gives a sent row its stored form and its place; a copy that was read meanwhile goes. */
  function settle(sent: Row, stored: Partial<Row>) {
    takeStoredForm(sent, stored)
    const isCopy = (row: Row) =>
      row !== sent && (row.id === sent.id || (sent.messagekey && row.messagekey === sent.messagekey))
    const kept = rows.value.filter(row => !isCopy(row))
    const first = kept.find(row => row !== sent && !isSending(row))
    // It may have arrived long ago, before what the window shows: then it comes with the older rows.
    const isBefore = first !== undefined && !reachedStart.value && inReadingOrder(sent, first) < 0
    rows.value = kept.filter(row => row !== sent || !isBefore).sort(inReadingOrder)
  }

  return {
    rows,
    loadingOlder,
    missesOlder,
    reachedStart,
    reachedNewest,
    open,
    openAt,
    loadOlder,
    loadNewer,
    refresh,
    add,
    remove,
    restore,
    clear,
    settle,
  }
}
