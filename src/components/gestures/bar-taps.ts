/** In ms. */
const DOUBLE_TAP = 250

/** For the clicks of a bar: two quick ones lead back to the top; with `isOneEnough`, as on iPhones, the first does. */
export function barTaps(toTop: () => void, isOneEnough = false) {
  let last = -Infinity
  return ({ timeStamp }: MouseEvent) => {
    if (isOneEnough || timeStamp - last < DOUBLE_TAP) toTop()
    last = timeStamp
  }
}
