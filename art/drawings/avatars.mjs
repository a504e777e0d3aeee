import { createAvatar } from '@dicebear/core'
import * as portrait from '@dicebear/lorelei'

/** A character as a row of tables/portraits.tsv describes it, without a background. */
export function character({ name, hair, hairColour, skin, mouth, eyes, extra }) {
  const [, thing, variant = '1'] = /^([a-z]*)(\d?)$/.exec(extra)
  const worn = kind => ({ [`${kind}Probability`]: thing === kind ? 100 : 0 })
  const picture = createAvatar(portrait, {
    seed: name,
    size: 192,
    scale: 92,
    translateY: 4,
    hair: [`variant${hair}`],
    hairColor: [hairColour.slice(1)],
    skinColor: [skin.slice(1)],
    eyes: [`variant${eyes}`],
    mouth: [mouth],
    ...worn('beard'),
    ...worn('glasses'),
    ...worn('earrings'),
    ...(thing === 'beard' && { beard: [`variant0${variant || 1}`], beardColor: [hairColour.slice(1)] }),
    ...(thing === 'glasses' && { glasses: [`variant0${variant || 1}`] }),
    hairAccessoriesProbability: thing === 'flowers' ? 100 : 0,
    hairAccessoriesColor: ['F28ABF'],
    frecklesProbability: 0,
  })
  return picture.toString()
}
