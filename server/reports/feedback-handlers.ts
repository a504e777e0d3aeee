import { reportRows } from '@/api/operations/reports'
import { texts, textUpTo } from '../arguments'
import { answer, Refusal } from '../handler'
import { recordId } from '../ids'
import { isUploaded } from '../media/object-store'
import { checkLetters } from './limits'

const LONGEST = 2000
const MOST_PICTURES = 8
/** Characters of what a phone says of itself. */
const LONGEST_INFO = 4000

export const feedback = answer(reportRows, {
  submitFeedback({ content, imgs, systemInfo }, call) {
    const { database, settings, account } = call
    const written = textUpTo(LONGEST, content, '反馈内容')
    if (!written) throw new Refusal('反馈内容不能为空')
    checkLetters(call)
    database.insert('feedback', {
      id: recordId(),
      userId: account.id,
      content: written,
      imgs: JSON.stringify(texts(imgs, MOST_PICTURES).filter(address => isUploaded(settings, address))),
      systemInfo: (JSON.stringify(systemInfo) ?? '').slice(0, LONGEST_INFO),
      createdAt: Date.now(),
    })
  },
})
