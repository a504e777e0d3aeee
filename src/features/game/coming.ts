let coming: Promise<unknown> = Promise.resolve()

/** Marks what brings the user into a game. */
export const comes =
  <Given extends unknown[]>(come: (...given: Given) => Promise<void>) =>
  (...given: Given) => {
    const done = come(...given)
    coming = done.catch(() => {})
    return done
  }

/** Resolves once the user, if on the way to a game, is there or has failed to come. */
export const whenCome = () => coming
