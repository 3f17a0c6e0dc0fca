import { saleOf } from '../commerce/sale'
import { othersIn, participants, type ThreadRecord } from '../conversation/thread'
import { groups, pair } from '../records'
import { hasBlocked } from './people'
import type { Viewer } from './viewer'

export const takesPart = (viewer: Viewer, thread: string) =>
  viewer !== undefined && participants.get(pair(thread, viewer._id)) !== undefined

/** Whether the link to a conversation lets people in. */
export function isOpenToJoin({ threadType, group: groupId }: ThreadRecord): boolean {
  if (threadType === 'DIRECT_MESSAGE') return false
  const group = groups.get(groupId)
  if (!group) return groupId === null
  const { protectionLevel, approvalRequired } = group.settings
  if (protectionLevel === 'private' || protectionLevel === 'secret' || approvalRequired) return false
  return threadType !== 'OFFICIAL_GROUP_ADMIN_CHAT' && !saleOf(undefined, group).hasProducts
}

export function writesInto(viewer: Viewer, thread: ThreadRecord): boolean {
  if (!viewer || !takesPart(viewer, thread._id)) return false
  return thread.threadType !== 'DIRECT_MESSAGE' || !othersIn(thread._id, viewer._id).some(({ user }) => hasBlocked(user, viewer._id))
}
