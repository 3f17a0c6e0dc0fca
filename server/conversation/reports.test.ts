import { AddComment } from 'qv-core/graphql/comment/generated/mutations'
import type { Collection } from 'qv-core/graphql/generated/schemaTypes'
import { AddMessage, CreateMessageThread, DeleteMessage } from 'qv-core/graphql/message/generated/mutations'
import { ReportViolation } from 'qv-core/graphql/violation/generated/mutations'
import { expect, test } from 'vitest'
import { setMark } from '../card/marks'
import { runAsCaller } from '../http/caller'
import { rateLimits } from '../limits/rateLimits'
import { notifications } from '../notification/notificationRecords'
import { memberships, pairId, users } from '../store/records'
import { ask } from '../testing/api'
import { addPosts, openTestGroup } from '../testing/testGroup'

test('reported comments and messages reach an adult admin other than their author, who can still read them after they were deleted', async () => {
  const { group, chapter } = openTestGroup()
  users.insert({ _id: 'kim', type: 'child', guardian: 'anna', profile: {}, created: 0 })
  memberships.insert({ _id: pairId(group._id, 'kim'), group: group._id, user: 'kim', standing: 'admin', since: 0 })
  const [{ url }] = addPosts(chapter, 'post')
  setMark('block', 'ben', 'sue')
  // Ben has just commented on many of Anna's posts.
  rateLimits.notificationsToOne.record('ben anna', 30)
  const comment = async (who: string) => (await ask(who, AddComment, { streamId: url, body: 'You fool' })).addComment!._id
  const report = async (subjectId: string, subjectType: Collection) => {
    notifications.removeWhere({})
    await runAsCaller('ben', () => ask('ben', ReportViolation, { input: { subjectId, subjectType, violation: 'GROUP_POLICY' } }))
    return notifications.list().map(({ user, messageDetails }) => [user, messageDetails.body])
  }
  expect(await report(await comment('cleo'), 'COMMENT')).toEqual([['anna', '**ben** reports a comment by **cleo**: You fool']])
  expect(await report(await comment('anna'), 'COMMENT')).toEqual([['sue', '**ben** reports a comment by **anna**: You fool']])

  const { _id: threadId } = (await ask('anna', CreateMessageThread, { input: { participants: ['anna', 'ben'] } })).createMessageThread!
  const { _id: messageId } = (await ask('anna', AddMessage, { input: { threadId, text: 'I will find you' } })).addMessage!
  expect(await report(messageId, 'MESSAGE')).toEqual([['sue', '**ben** reports a message by **anna**: I will find you']])
  await ask('anna', DeleteMessage, { messageId })
  expect(notifications.list({ user: 'sue' })).toHaveLength(1)
})
