import { reportRows } from '@/api/operations/reports'
import { systemRows } from '@/api/operations/system'
import { text, texts } from '../arguments'
import { answer, Refusal } from '../handler'
import { recordId } from '../ids'
import { isPicture } from '../media/pictures'
import { userRoleRow } from '../roles/user-roles'
import { checkLetters } from './limits'

const reasons = ['色情低俗', '辱骂攻击', '诈骗或引流', '未成年人不适宜', '抄袭盗图', '恶意刷屏', '泄露他人隐私', '其他']
const MOST_PICTURES = 9

export const complaintReasons = answer(systemRows, { queryJubaoReasons: () => reasons })

export const complaints = answer(reportRows, {
  jubaoSubmit(args, call) {
    const { database, settings, roleId } = call
    const reason = text(args.reason)
    const subjectId =
      [args.replyId, args.postId, args.roleHeadEntrepotId, args.businessId].map(id => text(id)).find(Boolean) ?? ''
    const reported = userRoleRow(database, text(args.userRoleIdTo))
    if (!reason) throw new Refusal('请选择举报原因')
    if (!reported && !subjectId) throw new Refusal('举报的内容不存在')
    checkLetters(call)
    database.insert('reports', {
      id: recordId(),
      userRoleIdFrom: roleId,
      userRoleIdTo: reported?.id,
      type: text(args.type, 50),
      subjectId,
      reason,
      content: text(args.content),
      imgs: JSON.stringify(texts(args.imgs, MOST_PICTURES).filter(address => isPicture(settings, address))),
      createdAt: Date.now(),
    })
  },
})
