import type { TFunction } from 'i18next'
import { Role, ViewPermission } from 'qv-core/graphql/generated/schemaTypes'

interface Visible {
  currentViewPermissions?: { level?: ViewPermission | null; circle?: string | null; roles?: readonly string[] | null } | null
  reference?: { groupSource?: { settings?: { protectionLevel?: ViewPermission | null } | null } | null } | null
}

/** Describes who can see a card. */
export function getVisibilityRefSetting({ currentViewPermissions: permissions, reference }: Visible, t: TFunction) {
  const { level, circle, roles } = permissions ?? {}
  const text = (key: string, english: string) => t(`common:global.nouns.visibility.${key}`, english)
  const membersIn = () => {
    if (!roles?.length || roles.includes(Role.View)) return text('members_in', 'Members in')
    return roles.every((role) => role === Role.Admin) ? text('admins_in', 'Admins in') : text('some_in', 'Some members in')
  }
  switch (level) {
    case ViewPermission.Public:
      return text('public', 'Public')
    case ViewPermission.Secret:
      return reference?.groupSource?.settings?.protectionLevel === level ? text('unpublished', 'Unpublished') : text('secret', 'Secret')
    case ViewPermission.Private:
      return circle ? `${membersIn()} ${circle}` : text('profile', 'Everyone who can see your profile')
    default:
      return undefined
  }
}
