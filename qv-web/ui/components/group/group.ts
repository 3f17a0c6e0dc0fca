import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import type { GroupEventFragment, GroupFragment } from 'qv-core/graphql/user/generated/fragments'
import type { GroupDashboardQuery } from 'qv-core/graphql/user/generated/queries'
import { capitalize } from 'qv-core/utilities/text'

export type Group = GroupFragment
/** As much of it as the blocks of an event load, too. */
export type KnownGroup = GroupEventFragment
/** The group with all that its dashboard shows. */
export type DashboardGroup = NonNullable<GroupDashboardQuery['groupById']>

interface Levelled {
  settings?: { protectionLevel?: ViewPermission | null } | null
}
type Viewed = Levelled & Pick<Group, 'currentUserIsMember' | 'currentUserIsAdmin' | 'currentUserIsDirectAdmin'>

export const isEventGroup = (group: Pick<Group, 'subtype'> | null | undefined) => group?.subtype === 'event'

const hasLevel =
  (...levels: ViewPermission[]) =>
  ({ settings }: Levelled) =>
    levels.some((level) => level === settings?.protectionLevel)

export const isPublicGroup = hasLevel(ViewPermission.Public)
export const isPrivateGroup = hasLevel(ViewPermission.Private)
export const isSecretGroup = hasLevel(ViewPermission.Secret)
/** Nobody has published it yet. */
export const isDraftGroup = hasLevel(ViewPermission.Secret, ViewPermission.Unset)

/** "Private Group". */
export const describeLevel = ({ settings }: Levelled, noun = 'Group') =>
  `${capitalize(settings?.protectionLevel ?? '')} ${noun}`.trimStart()

export const isMemberOrAdmin = (group: Viewed) =>
  Boolean(group.currentUserIsMember || group.currentUserIsAdmin || group.currentUserIsDirectAdmin)

export const canUserViewGroup = (group: Viewed) => isPublicGroup(group) || isMemberOrAdmin(group)

/** Whoever is let in by a group's code may pass it on; in the group behind a whole deployment its administrators do that. */
export const canInvite = (group: Viewed & { _id: string; settings?: { shortCode?: string | null } | null }) =>
  Boolean(group.settings?.shortCode) && canUserViewGroup(group) && Boolean(group.currentUserIsAdmin || !isNetworkRoot(group))

/** Who may choose what stands on the dashboard: rights that come from a group above aren't enough. */
export const isDashfeedEditor = ({ currentUserIsAdmin, currentUserIsDirectAdmin }: Viewed) =>
  Boolean(currentUserIsAdmin && currentUserIsDirectAdmin)

/** The group behind the home button: nobody leaves it. */
export const isHomeGroup = ({ _id }: { _id: string }) => getBrandedConfig().homeButton?.groupId === _id

/** The groups in which a whole deployment lives: who else is there is for their administrators. */
export const isNetworkRoot = ({ _id }: { _id: string }) => getBrandedConfig().networkRootGroupIds.includes(_id)
