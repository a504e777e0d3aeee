interface Scale {
  /** The value, or its keyframes with start and end values. */
  k?: number[] | { s?: number[]; e?: number[] }[]
}

interface Layer {
  masksProperties?: unknown[]
  ks?: { s?: Scale }
}

/** An animation in the published Lottie format. */
export interface AnimationDocument {
  v: string
  layers: Layer[]
  assets?: { layers?: Layer[] }[]
  [field: string]: unknown
}

const ALMOST_NOTHING = 0.01

function repairValue(value?: number[]) {
  for (const axis of [0, 1]) if (value?.[axis] === 0) value[axis] = ALMOST_NOTHING
}

/** Players draw a masked layer wrongly when it is scaled to nothing. Changes the document. */
export function repairScales(document: AnimationDocument) {
  const layers = [document, ...(document.assets ?? [])].flatMap(part => part.layers ?? [])
  for (const { masksProperties, ks } of layers) {
    const value = ks?.s?.k
    if (!masksProperties?.length || !Array.isArray(value)) continue
    if (typeof value[0] === 'number') repairValue(value as number[])
    else (value as { s?: number[]; e?: number[] }[]).forEach(({ s, e }) => [s, e].forEach(repairValue))
  }
  return document
}
