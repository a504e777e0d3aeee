const LOOKED_AROUND = 5000

/** After a start or a login; its failure is nothing to the user. */
export const startMatching = () =>
  void setTimeout(
    () => import('./fate-match').then(({ initMatchTimer }) => initMatchTimer()).catch(() => {}),
    LOOKED_AROUND,
  )
