const LOOKED_AROUND = 5000

/** After a start or a login; its failure is nothing to the user. */
export const startMatching = () =>
  void setTimeout(
    () => import('./fate-match').then(({ useMatchPrompt }) => useMatchPrompt().initMatchTimer()).catch(() => {}),
    LOOKED_AROUND,
  )
