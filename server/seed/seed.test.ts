/*
 * Checks a freshly seeded world against the disk: every picture or clip address gathered by the
 * query must exist below `public`.
 */
import { existsSync } from 'node:fs'
import { expect, it } from 'vitest'
import { createTestWorld } from '../test-device'

it('shows only pictures that have been drawn', () => {
  const { world, close } = createTestWorld()
  const addresses = world.database.all<{ address: string }>(
    `select headIconUrl as address from roleAvatars union select icon from planets union select icon from categories
     union select imageUrl from items union select icon from gifts union select avatar from officialAccounts
     union select groupHead from roleGroups union select imageUrl from titles
     union select value from posts, json_each(imgs) union select video from posts union select videoImg from posts
     union select cover from scripts union select background from scripts
     union select ifnull(value ->> 'characterAvatar', value ->> 'scriptBg') from scripts, json_each(lines)`,
  )
  // Keeps the next check from passing merely because the query found next to nothing; `union` has
  // already removed duplicates.
  expect(addresses.length).toBeGreaterThan(90)
  // Empty addresses are skipped, as posts without a video store an empty string.
  expect(addresses.filter(({ address }) => address && !existsSync(`public${address}`))).toEqual([])
  close()
})
