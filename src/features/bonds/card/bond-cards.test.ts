/*
 * Covers how bond cards are laid out and edited, from the pure helpers up to the mounted
 * components. The helper tests pin down the fallbacks for stars, days, places and seats. The
 * component tests check that faces, titles and the declaration follow the same places when a card
 * is listed, edited or turned over. Time is faked because both the day shown and the automatic
 * turn depend on it.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import CAvatarFrame from '@/components/avatar/c-avatar-frame.vue'
import { bondDeclarationDraft, dayOf, placesOfGroup, placesOfTwo, starsOf } from './bond-card'
import RelationshipCard from './relationship-card.vue'
import RelationshipCardMultiple from './relationship-card-multiple.vue'
import { seat } from './seats'
import SmallCard from './small-card.vue'
import { placeNear } from './use-role-drag'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 11, 24, 12) }))
afterEach(() => void vi.useRealTimers())

// Room comes from the quality, and an unknown or absent one still leaves room for one star. Lit
// stars never exceed it: 7 on a card of rank 6 gives 6. An `initDrillLevel` of 0 counts as not
// given, so `drillLevel` decides.
it.each([
  [{ bondQuality: 'UR', drillLevel: '4' }, 6, 4],
  [{ bondQuality: 6, drillLevel: 7 }, 6, 6],
  [{ bondQuality: 'SR', initDrillLevel: 0, drillLevel: 2 }, 3, 2],
  [{ bondQuality: 'gold', drillLevel: 3 }, 1, 1],
  [{}, 1, 0],
])('a card of %o has room for %i stars, %i of them lit', (card, room, lit) => {
  expect(starsOf(card)).toEqual({ room, lit })
})

// Month and day are padded to two digits, text without a date is returned as it is, and an empty
// time means today by the faked clock.
it.each([
  ['2026年1月3日', '2026.01.03'],
  ['2026-01-31 12:00:00', '2026.01.31'],
  ['很久以前', '很久以前'],
  ['', '2026.12.24'],
])('tells the day %s as %s', (time, day) => expect(dayOf(time)).toBe(day))

it('places the roles as the card says, else where cards usually have them', () => {
  const at = (places: { x: number; y: number }[]) => places.map(({ x, y }) => [x, y])
  // The 0 must survive as a real edge; only absent coordinates fall back, here to 60, 60 for the
  // second role.
  expect(at(placesOfTwo({ titlePositionX1: 0, titlePositionY1: 5 }))).toEqual([
    [0, 5],
    [60, 60],
  ])
  // An empty title is replaced by a numbered one, and each coordinate falls back on its own: the
  // second place keeps its x of 70 but takes the usual y of 30.
  expect(placesOfGroup({ bondTitleConfigs: [{ desc: '东家' }, { desc: '', titlePositionX: 70 }] })).toMatchObject([
    { positionType: 1, desc: '东家', x: 20, y: 30 },
    { positionType: 2, desc: '头衔2', x: 70, y: 30 },
  ])
  expect(placesOfGroup({})).toHaveLength(4)
})

const card = {
  userRoleId: 'r1',
  roleName: '齐天大圣孙悟空',
  roleHeadIcon: 'own.png',
  pid: '1',
  desc1: '徒弟',
  desc2: '师父',
  receiveUserRoleId: 'r2',
  receiveRoleName: '唐僧',
  receiveRoleHeadIcon: 'other.png',
  receivePid: '2',
}

const member = { userId: 'u', userRoleId: 'r', roleName: '', pid: '' }

it.each([
  ['the applicant first', { positionType: 1 }, ['own.png', 'other.png']],
  ['the applicant second', { positionType: 2 }, ['other.png', 'own.png']],
  [
    'a group whose places are taken in another order',
    {
      bondType: 2,
      groupMembers: [
        { ...member, positionType: 3, roleHeadIcon: 'third.png' },
        { ...member, positionType: 1, roleHeadIcon: 'first.png' },
      ],
    },
    ['first.png', 'third.png'],
  ],
])('shows faces on their places in lists too: %s', (_, bond, faces) => {
  const view = mount(SmallCard, { props: { bond: { ...card, ...bond } } })
  // Faces are put in reading order by their styles, with top outweighing left, so the order of the
  // elements doesn't matter.
  const places = view.findAll<HTMLElement>('i').map(place => ({
    face: place.findComponent(CAvatarFrame).props('avatar'),
    from: parseFloat(place.element.style.top) * 100 + parseFloat(place.element.style.left),
  }))
  expect(places.sort((one, other) => one.from - other.from).map(({ face }) => face)).toEqual(faces)
})

it('lets two roles change places: faces, and who speaks to whom as what', async () => {
  const view = mount(RelationshipCard, {
    props: { cardItem: card, mode: 'edit', hasBackSide: true, currCardSide: 1 },
  })
  const shown = () => ({
    faces: view.findAll('.card-role').map(role => role.attributes('aria-label')),
    signed: [view.find('.to').text(), view.find('footer p').text()],
  })
  expect(shown()).toEqual({
    faces: ['徒弟：齐天大圣孙悟空', '师父：唐僧'],
    signed: ['师父 唐僧（2）：', '徒弟 齐天大圣...（1）'],
  })
  await view.find('.card-role').trigger('click')
  // The event carries the applicant's new place, not the one it has left.
  expect(view.emitted('changePositionType')).toEqual([[2]])
  // The faces stay in order and swap titles; the signature on the back has to follow.
  expect(shown()).toEqual({
    faces: ['师父：齐天大圣孙悟空', '徒弟：唐僧'],
    signed: ['徒弟 唐僧（2）：', '师父 齐天大圣...（1）'],
  })
})

it('turns over by itself to show what was declared, but not while it is written', async () => {
  const turned = async (props: object) => {
    const view = mount(RelationshipCard, { props: { cardItem: card, hasBackSide: true, ...props } })
    // As long as `FLIP_AFTER` in `useCardSide`: a longer delay there needs a longer wait here.
    await vi.advanceTimersByTimeAsync(2000)
    return view.find('.plate').classes('turned')
  }
  expect(await turned({})).toBe(true)
  expect(await turned({ isFlip: false })).toBe(false)
  expect(await turned({ mode: 'edit' })).toBe(false)
})

it('takes back a tenth line of the declaration', async () => {
  const view = mount(RelationshipCard, {
    props: { cardItem: card, mode: 'edit', hasBackSide: true, currCardSide: 1 },
  })
  const field = view.find('textarea')
  const heights = { clientHeight: 200, scrollHeight: 200 }
  // The test DOM does no layout, so both heights are supplied. Getters let a later change to
  // `heights` reach the mounted field.
  for (const name of ['clientHeight', 'scrollHeight'] as const) {
    Object.defineProperty(field.element, name, { get: () => heights[name] })
  }
  await field.setValue('九行')
  await vi.advanceTimersByTimeAsync(100)
  // Content now taller than the field stands for one line too many; the draft must return to the
  // last text that fitted.
  heights.scrollHeight = 222
  await field.setValue('九行\n十')
  await vi.advanceTimersByTimeAsync(100)
  expect(bondDeclarationDraft.value).toBe('九行')
  // The draft is shared by the whole module and would otherwise leak into later tests.
  bondDeclarationDraft.value = ''
})

it('asks for somebody under any title of a group but the own one', async () => {
  // The own role holds place 2 and the card names no titles, so the four usual places apply and 1,
  // 3 and 4 remain to be asked for.
  const members = [{ positionType: 2, userRoleId: 'r1' }]
  const view = mount(RelationshipCardMultiple, { props: { cardItem: card, members, mode: 'edit' } })
  for (const role of view.findAll('.card-role')) await role.trigger('click')
  expect(view.emitted('replaceRolePosition')).toEqual([1, 3, 4].map(positionType => [{ positionType }]))
})

// Distances run to the middle of a head. Title 2 has its corner at 50, 30 and its middle at 57.7,
// 35.8, so the first finger is under 1 away. The last is about 21 from its nearest title, beyond
// the reach of 15.
it.each([
  ['over another title', { x: 57, y: 36 }, 2],
  ['over its own', { x: 27, y: 36 }, undefined],
  ['between the titles', { x: 43, y: 51 }, undefined],
])('lets a role go %s', (_, finger, target) => expect(placeNear(placesOfGroup({}), finger, 1)).toBe(target))

// In the last case the applicant's place 4 is gone, so it takes 1, the first free one. The next
// two find theirs taken and move on to 2 and 3, and the fourth role is dropped.
it.each([
  ['as many titles', 4, [1, 3, 2], [1, 3, 2]],
  ['fewer: whose place is gone gets a free one', 3, [1, 4, 2], [1, 3, 2]],
  ['fewer than there are roles: the applicant keeps one', 3, [4, 1, 2, 3], [1, 2, 3]],
])('seats the roles on a card with %s', (_, titles, before, after) => {
  const members = before.map((positionType, index) => ({ positionType, userRoleId: `r${index}` }))
  const seated = seat(members, titles)
  expect(seated[0]!.userRoleId).toBe('r0')
  expect(seated.map(({ positionType }) => positionType)).toEqual(after)
})
