import { type GroupRecord, groups, memberships, pair } from '../records'
import { isSuperAdmin, type Sight, type Viewer } from './viewer'

export const standingIn = (viewer: Viewer, group: GroupRecord) => viewer && memberships.get(pair(group._id, viewer._id))?.standing

/** The groups above this one, the nearest first. */
export function groupsAbove(group: GroupRecord): GroupRecord[] {
  const above: GroupRecord[] = []
  for (let next = groups.get(group.parentGroup); next && !above.includes(next); next = groups.get(next.parentGroup)) above.push(next)
  return above
}

/** An administrator of a group administers the groups below it as well. */
export function administersGroup(viewer: Viewer, group: GroupRecord): boolean {
  return isSuperAdmin(viewer) || [group, ...groupsAbove(group)].some((each) => standingIn(viewer, each) === 'admin')
}

export function belongsToGroup(viewer: Viewer, group: GroupRecord): boolean {
  return standingIn(viewer, group) === 'member' || administersGroup(viewer, group)
}

export function groupSight(viewer: Viewer, group: GroupRecord): Sight {
  return group.settings.protectionLevel === 'public' || belongsToGroup(viewer, group) ? 'whole' : 'head'
}

/** Whether a list or a search may name the group. Everybody can ask for a place, so having asked opens nothing. */
export function findsGroup(viewer: Viewer, group: GroupRecord): boolean {
  const level = group.settings.protectionLevel
  const standing = standingIn(viewer, group) ?? 'requested'
  return level === 'public' || level === 'private' || standing !== 'requested' || administersGroup(viewer, group)
}
