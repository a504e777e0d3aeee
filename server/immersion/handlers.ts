/*
 * Lets a role enter and leave the theater it shares with a friend, and sets up the steps of their
 * story. Presence is the isInside mark of a player, and the peer is told only when that mark
 * changes. Starting a story, going on to the next act and ending it all follow one pattern of
 * proposing, accepting and refusing, made by functions that take the name of the step.
 */
import { immersionRows } from '@/api/operations/immersion'
import { SceneEvent } from '@/messages/kinds/scenes'
import { text } from '../arguments'
import { answer, Refusal } from '../handler'
import { keepPace } from '../moderation/pace'
import { playDescription } from './play-description'
import { countBetween } from '../tasks/progress'
import { accept, checkFriends, propose, refuse, tell } from './proposals'
import { immersionState, openTheater, theaterFor } from './theaters'

export const theaters = answer(immersionRows, {
  startImmersion({ toUserRoleId }, call) {
    const { database, roleId } = call
    const peer = text(toUserRoleId)
    if (peer === roleId) throw new Refusal('不能和自己对戏')
    checkFriends(database, roleId, peer)
    // Opening the theater belongs to the transaction too, so a refusal by keepPace leaves nothing
    // half done.
    return database.transaction(() => {
      const { id: theaterId, storyId, isInside, isPeerInside } = openTheater(database, roleId, peer)
      // Who is inside already just gets the ids again, without using up the pace or telling the
      // peer.
      if (!isInside) {
        keepPace(call, call.account.id)
        database.run('update players set isInside = 1 where theaterId = ? and userRoleId = ?', theaterId, roleId)
        countBetween(call, roleId, peer, 'immersion', peer)
        // The peer hears a different event depending on whether they are inside already.
        tell(call, roleId, peer, isPeerInside ? SceneEvent.ENTERED : SceneEvent.OPENED)
      }
      return { theaterId, storyId }
    })
  },

  leaveImmersion(args, call) {
    const { database, roleId } = call
    const { id, peer, isInside } = theaterFor(call, args)
    if (!isInside) return
    database.transaction(() => {
      database.run('update players set isInside = 0 where theaterId = ? and userRoleId = ?', id, roleId)
      // Who leaves takes their own open proposal along. The condition on proposedBy leaves one
      // made by the peer standing.
      database.run(
        'update theaters set proposal = null, proposedBy = null, proposedAt = null where id = ? and proposedBy = ?',
        ...[id, roleId],
      )
      tell(call, roleId, peer, SceneEvent.LEFT)
    })
  },

  // Only the peer is read from the arguments. The viewer's side is the calling role.
  queryImmersionDetail: ({ toUserRoleId }, { database, roleId }) =>
    immersionState(database, roleId, text(toUserRoleId)),

  queryImmersionConfig: () => ({ playDescription }),
})

/**
 * The three functions of a step must share its name: a proposal to start cannot be accepted as one
 * to end.
 */
export const stories = answer(immersionRows, {
  startStory: propose('start'),
  acceptStartStory: accept('start'),
  refuseStartStory: refuse('start'),
  nextAct: propose('nextAct'),
  acceptNextAct: accept('nextAct'),
  refuseNextAct: refuse('nextAct'),
  endStory: propose('end'),
  acceptEndStory: accept('end'),
  refuseEndStory: refuse('end'),
})
