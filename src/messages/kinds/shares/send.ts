import { CustomMessageType as Kind, FromRoleType } from '@/base/enums'
import { card, push, withExtra } from '@/messaging/send/draft'
import { createSender } from '@/messaging/send/sender'
import type { ContactExtra, PostExtra } from '.'

/** Recommends a role or a group. */
export const sendContactCardMessage = createSender<{ contact: ContactExtra }>(({ contact }) =>
  card(Kind.RECOMMEND_CONTACT_CARD, 'recommend_contact_card', '', contact, '[推荐了一个好友/群聊]'),
)

/** What a card has room for. */
const BEGINNING = 100

export const sendPostMessage = createSender<{ post: Pick<PostExtra, 'id'> & Partial<PostExtra> }>(({ post }) => {
  const { id, content = '', video, videoImg, imgs, userRole } = post
  return {
    ...withExtra(Kind.POST_MESSAGE, {
      id,
      video,
      videoImg,
      imgs,
      content: content.slice(0, BEGINNING),
      userRole: { roleHeadIcon: userRole?.roleHeadIcon, roleName: userRole?.roleName },
    }),
    roleType: FromRoleType.SKIN_OFF,
    element: 'Text',
    payload: { text: '[分享了一篇帖子]' },
    push: push('[分享了一篇帖子]'),
  }
})
