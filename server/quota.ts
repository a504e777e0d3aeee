/** So much in so much time (ms) for each key, such as an account or an address. Answers whether there was still so much left. */
export function createQuota(most: number, within: number) {
  const spent = new Map<string, { amount: number; until: number }>()
  return (key: string, amount = 1) => {
    const now = Date.now()
    for (const [known, { until }] of spent) {
      if (until > now) break // the oldest come first
      spent.delete(known)
    }
    const own = spent.get(key) ?? { amount: 0, until: now + within }
    if (own.amount + amount > most) return false
    spent.set(key, { ...own, amount: own.amount + amount })
    return true
  }
}
