import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import { createAccount } from '../account/accounts'
import { createToken } from '../account/session'
import type { Context } from '../api/context'
import { publish } from '../api/events'
import { setMark } from '../card/marks'
import { ensure } from '../errors'
import { admit } from '../group/standing'
import { ownPicture } from '../input/safeUrl'
import { isThreadOpenToJoin } from '../permissions'
import { groups, type UserRecord } from '../store/records'
import { setParticipants, threads } from './threadRecords'

const MAX_NAME_LENGTH = 100

/** The account of a visitor who only entered a name. */
function createVisitorAccount(name: string | null | undefined, picture: string | null | undefined): UserRecord {
  const full_name = name?.trim().slice(0, MAX_NAME_LENGTH)
  ensure(full_name, 'Name is required')
  return createAccount({
    type: 'ephemeral',
    profile: { full_name, first_name: full_name.split(' ')[0], picture: ownPicture(picture) },
  })
}

/** Joins a conversation by its link, and the group to which it belongs. Visitors get a new account. */
export function joinThread(
  _: unknown,
  { messageThreadId, userId, groupId, ephemeralUserName, ephemeralUserPhoto }: FieldArguments['Mutation']['addUserToMessageThread'],
  { viewer }: Context,
) {
  const thread = threads.get(messageThreadId)
  ensure(thread && isThreadOpenToJoin(viewer, thread), 'This message thread is not joinable')
  ensure(!userId || userId === viewer?._id, 'People can only join for themselves.')
  ensure(!groupId || groupId === thread.group, 'This message thread belongs to another group.')

  const user = viewer ?? createVisitorAccount(ephemeralUserName, ephemeralUserPhoto)
  const group = groups.get(thread.group)
  setMark('leave', user._id, thread._id, false)
  if (group) admit(user, group)
  setParticipants(thread._id, new Set([user._id]), user._id)
  // Whoever removes somebody sees at once if they join again under another name. From a group's chat, nobody can be removed, and notifying its
  // thousands of participants would delay all messages.
  if (!group) publish('newMessageOnThread', { threadId: thread._id })
  return { ephemeralUserToken: viewer ? null : createToken(user._id), redirectToThread: true }
}
