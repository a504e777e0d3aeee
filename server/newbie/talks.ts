import type { GuideLine } from '@/api/records/newbie'

/**
 * What the mascot talks about with new users, a file each:
 *
 *     What it says. The next line follows by itself,
 *     or waits for a tap on a reply.> the reply
 *     = title | text of a card
 *     ? title | a question with one right answer; ?? with several
 *     - an answer
 *     + a right one
 *     ! what the mascot says to whoever has answered.> the reply
 *     The last line is the end.
 */
const files = import.meta.glob<string>('./talks/*.txt', { query: '?raw', import: 'default', eager: true })

const TEXT = 1
const CARD = 2
const QUESTION = 3
const END = 4
const SINGLE = 1
const MULTIPLE = 2

const empty = { title: '', content: '', question: null, isAutoNext: true, replyContent: '' }

function readTalk(text: string) {
  const talk: GuideLine[] = []
  for (const entry of text.trim().split('\n')) {
    const [, sign = '', line = '', replyContent = ''] = /^(\?\?|[=?+!-])? ?(.*?)(?:> (.*))?$/.exec(entry)!
    const [title = '', content = ''] = line.split(' | ')
    const waits = { isAutoNext: !replyContent, replyContent }
    const question = talk.at(-1)?.question
    if (sign === '=') talk.push({ ...empty, ...waits, type: CARD, title, content })
    else if (sign.startsWith('?')) {
      const type = sign === '?' ? SINGLE : MULTIPLE
      talk.push({
        ...empty,
        type: QUESTION,
        question: { type, title, content, options: [], answers: [], analysis: '' },
      })
    } else if (question && (sign === '+' || sign === '-')) {
      if (sign === '+') question.answers!.push(question.options.length)
      question.options.push(line)
    } else if (question && sign === '!') {
      question.analysis = line
      Object.assign(talk.at(-1)!, waits)
    } else talk.push({ ...empty, ...waits, type: TEXT, content: line })
  }
  talk.at(-1)!.type = END
  return talk
}

const talks = new Map(Object.entries(files).map(([file, text]) => [/(\w[\w-]*)\.txt$/.exec(file)![1]!, readTalk(text)]))

export const talkOf = (name: string) => talks.get(name) ?? []
