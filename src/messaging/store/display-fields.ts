/**
 * Turns encoded names, texts and picture addresses of conversation and message rows into plain
 * ones; rows of other tables come back as they are.
 */
const addressFields = {
  conversation: ['meUserHeadIcon', 'peerUserHeadIcon'],
  message: ['fromUserHeadIcon', 'toUserHeadIcon'],
}
const textFields = {
  conversation: ['meUserRoleName', 'peerUserRoleName', 'lastText'],
  message: ['fromUserRoleName', 'toUserRoleName'],
}

const encodedAddress = /^https?%[\da-f]{2}/i
const encodedText = /%[\da-f]{2}/i
const MOST_PASSES = 3

function decode(value: string, looksEncoded: RegExp) {
  for (let pass = 0; pass < MOST_PASSES && looksEncoded.test(value); pass++) {
    try {
      value = decodeURIComponent(value)
    } catch {
      break // a "%" of the text's own
    }
  }
  return value
}

/** Older apps send role names and picture addresses URI-encoded, some of them twice. Lists show them as they are stored. */
export function decodeDisplayFields<Row extends Record<string, any>>(tableName: string, row: Row): Row {
  if (tableName !== 'conversation' && tableName !== 'message') return row
  // Copied when a field changes, so the caller's row is never altered and an unchanged one comes
  // back itself.
  let decoded = row
  const read = (fields: string[], looksEncoded: RegExp) => {
    for (const field of fields) {
      const value = row[field]
      if (typeof value !== 'string' || !value.includes('%')) continue
      const plain = decode(value, looksEncoded)
      if (plain !== value) decoded = { ...decoded, [field]: plain }
    }
  }
  read(addressFields[tableName], encodedAddress)
  read(textFields[tableName], encodedText)
  return decoded
}
