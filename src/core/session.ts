const starts: (() => void)[] = []
const ends: (() => void)[] = []
let isSignedIn = false

/** For what goes on while somebody is signed in: after a start of the app and after every login. */
export function whenSignedIn(begin: () => void) {
  starts.push(begin)
  if (isSignedIn) begin()
}

/** For what belongs to the account: nothing of one is shown to the next. */
export const whenSignedOut = (forget: () => void) => void ends.push(forget)

export function tellSignedIn() {
  isSignedIn = true
  starts.forEach(begin => begin())
}

export function tellSignedOut() {
  isSignedIn = false
  ends.forEach(forget => forget())
}
