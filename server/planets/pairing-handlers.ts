/*
 * Serves the ranking of pairings, the details of one and its topics with their numbers of posts.
 * Heat is counted anew for each request that needs the ranking.
 */
import { exploreRows } from '@/api/operations/explore'
import { pageOf, text } from '../arguments'
import { answer, Refusal } from '../handler'
import { hotPairings, RULES, topicsOf } from './pairings'

export const hotPairingHandlers = answer(exploreRows, {
  getHotCpList: ({ keyword, ...args }, { database }) =>
    pageOf(
      hotPairings(database).filter(({ cpName }) => cpName.includes(text(keyword))),
      args,
    ),

  // Either the id or the name is enough; should they point to different pairings, the hotter one
  // is found first.
  getHotCpDetail({ cpId, cpName }, { database }) {
    const found = hotPairings(database).find(pairing => pairing.id === text(cpId) || pairing.cpName === text(cpName))
    if (!found) throw new Refusal('该CP不存在')
    return found
  },

  // An unknown pairing gives an empty list, and a topic without public posts stays in with 0.
  getHotTopicsByCp: ({ cpId, cpName }, { database }) =>
    topicsOf(text(cpId) || text(cpName))
      .map(topicName => ({
        topicName,
        ...database.one<{ postCount: number }>(
          'select count(*) as postCount from postTopics join posts on posts.id = postId where topic = ? and not isPrivate',
          topicName,
        )!,
      }))
      .sort((one, other) => other.postCount - one.postCount),

  hotCpGetRuleDescription: () => ({ ruleDescription: RULES }),
})
