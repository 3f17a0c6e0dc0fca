import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import type { GroupEventFragment, GroupFragment } from 'qv-core/graphql/user/generated/fragments'
import type { GroupDashboardQuery } from 'qv-core/graphql/user/generated/queries'
import { capitalize } from 'qv-core/utilities/text'

export type Group = GroupFragment
/** A group with its products and the details of its event. */
export type GroupDetails = GroupEventFragment
/** A group with everything that its dashboard shows. */
export type DashboardGroup = NonNullable<GroupDashboardQuery['groupById']>

interface WithLevel {
  settings?: { protectionLevel?: ViewPermission | null } | null
}
type ViewedGroup = WithLevel & Pick<Group, 'currentUserIsMember' | 'currentUserIsAdmin' | 'currentUserIsDirectAdmin'>

export const isEventGroup = (group: Pick<Group, 'subtype'> | null | undefined) => group?.subtype === 'event'

const hasLevel =
  (...levels: ViewPermission[]) =>
  ({ settings }: WithLevel) =>
    levels.some((level) => level === settings?.protectionLevel)

export const isPublicGroup = hasLevel(ViewPermission.Public)
export const isPrivateGroup = hasLevel(ViewPermission.Private)
export const isSecretGroup = hasLevel(ViewPermission.Secret)
/** Whether the group isn't published: it is secret, or has no visibility yet. */
export const isDraftGroup = hasLevel(ViewPermission.Secret, ViewPermission.Unset)

/** Such as "Private Group". */
export const describeLevel = ({ settings }: WithLevel, noun = 'Group') =>
  `${capitalize(settings?.protectionLevel ?? '')} ${noun}`.trimStart()

export const isMemberOrAdmin = (group: ViewedGroup) =>
  Boolean(group.currentUserIsMember || group.currentUserIsAdmin || group.currentUserIsDirectAdmin)

export const canUserViewGroup = (group: ViewedGroup) => isPublicGroup(group) || isMemberOrAdmin(group)

/** Whether the viewer may share the group's join code. In a network's root group, only admins may. */
export const canInvite = (group: ViewedGroup & { _id: string; settings?: { shortCode?: string | null } | null }) =>
  Boolean(group.settings?.shortCode) && canUserViewGroup(group) && Boolean(group.currentUserIsAdmin || !isNetworkRoot(group))

/** Whether the viewer may choose the dashboard's content. Being an admin of a parent group isn't enough. */
export const isDashfeedEditor = ({ currentUserIsAdmin, currentUserIsDirectAdmin }: ViewedGroup) =>
  Boolean(currentUserIsAdmin && currentUserIsDirectAdmin)

/** The group behind the home button, which nobody can leave. */
export const isHomeGroup = ({ _id }: { _id: string }) => getBrandedConfig().homeButton?.groupId === _id

/** Whether this is a root group of the deployment. Only its admins may see who else is a member. */
export const isNetworkRoot = ({ _id }: { _id: string }) => getBrandedConfig().networkRootGroupIds.includes(_id)
