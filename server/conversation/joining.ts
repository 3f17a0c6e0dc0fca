import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import { openAccount } from '../account/accounts'
import { mark, marks } from '../card/marks'
import type { Context } from '../context'
import { setStanding } from '../group/standing'
import { groups, type UserRecord } from '../records'
import { demand } from '../refusal'
import { isRemovedFrom, isThreadOpenToJoin, standingIn, type Viewer } from '../rights'
import { safeAddress } from '../safeAddress'
import { createToken } from '../session'
import { setParticipants, type ThreadRecord, threads } from './thread'

const LONGEST_NAME = 100

/** The account of a visitor who gave no more than a name. */
function visitorAccount(name: string | null | undefined, picture: string | null | undefined): UserRecord {
  const full_name = name?.trim().slice(0, LONGEST_NAME)
  demand(full_name, 'Name is required')
  return openAccount({
    type: 'ephemeral',
    profile: { full_name, first_name: full_name.split(' ')[0], picture: safeAddress(picture) },
  })
}

/**
 * After somebody was removed, the link lets nobody in until they are added again: they know it, and could come back under another
 * name. Participants can still add people.
 */
export function mayJoin(viewer: Viewer, thread: ThreadRecord) {
  const group = groups.get(thread.group)
  // The link to an open group's chat also leads into the group.
  if (group && isRemovedFrom(viewer, group)) return false
  return isThreadOpenToJoin(viewer, thread) && !marks.first({ kind: 'putOut', target: thread._id })
}

/** By the link to a conversation: who is logged in comes as himself, a visitor with a new account. */
export function joinThread(
  _: unknown,
  { messageThreadId, userId, groupId, ephemeralUserName, ephemeralUserPhoto }: FieldArguments['Mutation']['addUserToMessageThread'],
  { viewer }: Context,
) {
  const thread = threads.get(messageThreadId)
  demand(thread && mayJoin(viewer, thread), 'This message thread is not joinable')
  demand(!userId || userId === viewer?._id, 'People can only join for themselves.')
  demand(!groupId || groupId === thread.group, 'This message thread belongs to another group.')

  const user = viewer ?? visitorAccount(ephemeralUserName, ephemeralUserPhoto)
  const group = groups.get(thread.group)
  mark('leave', user._id, thread._id, false)
  const standing = group && standingIn(user, group)
  if (group && standing !== 'admin' && standing !== 'member') setStanding(group, user._id, 'member')
  setParticipants(thread._id, new Set([user._id]), user._id)
  return { ephemeralUserToken: viewer ? null : createToken(user._id), redirectToThread: true }
}
