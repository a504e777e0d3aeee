import { collectionRows } from '@/api/operations/collections'
import type { FriendRelation } from '@/api/records/friend'
import type { PostCollection } from '@/api/records/post'
import { sameId } from '@/base/ids'
import { toast } from '@/host/notices'
import { sendCollectionInviteMessage } from '@/messages/kinds/invitations/send'
import { friendRoles } from '@/messages/roles'
import { createDeed, letter } from '@/messaging/deeds/deed'

/** Who has got no invitation, such as one who has joined meanwhile, gets no card. */
const invite = (
  { coCreatorApplyList = [], ...collection }: PostCollection,
  { friends }: { friends: FriendRelation[] },
) =>
  friends.flatMap(friend => {
    const { me, peer } = friendRoles(friend)
    const { userId: toId, ...toRole } = peer
    const applyId = coCreatorApplyList.find(({ userRoleId }) => sameId(userRoleId, toRole.userRoleId))?.applyId
    if (!applyId) return []
    const { id: postListId, coverImage: collectionImage, createUserRoleId: creatorRoleId } = collection
    const cardItem = { ...collection, postListId, applyId, collectionImage, creatorRoleId }
    return letter(sendCollectionInviteMessage, { toId, fromRole: me, toRole, applyId, cardItem })
  })

export const createCollection = createDeed('collection', collectionRows.createCollection, invite, {
  done: ({ title }) => toast(`合集「${title}」创建成功`, { ms: 3000 }),
})
export const inviteAuthors = createDeed('collection-authors', collectionRows.inviteCollectionCoCreator, invite, {
  done: () => toast('共创邀请已发送'),
})
