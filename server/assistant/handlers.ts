import { assistantRows } from '@/api/operations/assistant'
import { pageOf } from '../arguments'
import { answer } from '../handler'

export const assistant = answer(assistantRows, {
  /** Of the chat with the operator's characters: its page is only shown here, and keeps none. */
  getHistory(args, { account }) {
    void account
    return pageOf([], args)
  },
})
