import { saleOf } from '../commerce/sale'
import { participants, peopleOfPair, type ThreadRecord } from '../conversation/thread'
import { groups, pair } from '../records'
import { administersGroup, groupsAbove } from './groups'
import { hasBlocked, isHero } from './people'
import { isSuperAdmin, type Viewer } from './viewer'

export const takesPart = (viewer: Viewer, thread: string) =>
  viewer !== undefined && participants.get(pair(thread, viewer._id)) !== undefined

/** Whether the link to a conversation lets the viewer in. */
export function isOpenToJoin(viewer: Viewer, { threadType, group: groupId }: ThreadRecord): boolean {
  if (threadType === 'DIRECT_MESSAGE' || isHero(viewer)) return false
  const group = groups.get(groupId)
  if (!group) return groupId === null
  const { protectionLevel, approvalRequired } = group.settings
  if (protectionLevel === 'private' || protectionLevel === 'secret' || approvalRequired) return false
  if (threadType === 'OFFICIAL_GROUP_ADMIN_CHAT' || saleOf(viewer, group).hasProducts) return false
  // Who joins becomes a member, and that may have to be paid for above.
  return groupsAbove(group).every((above) => {
    const { sells, owns } = saleOf(viewer, above)
    return !sells || owns
  })
}

/** Reads what others reported of a conversation. */
export function keepsThread(viewer: Viewer, thread: ThreadRecord | undefined): boolean {
  const group = groups.get(thread?.group)
  return group ? administersGroup(viewer, group) : isSuperAdmin(viewer)
}

export function writesInto(viewer: Viewer, thread: ThreadRecord): boolean {
  if (!viewer || !takesPart(viewer, thread._id)) return false
  return !peopleOfPair(thread).some((user) => hasBlocked(user, viewer._id))
}
