import type { TFunction } from 'i18next'
import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'

interface Place {
  title?: string | null
  library_settings?: { protectionLevel?: ViewPermission | null; accessRoleWhitelist?: readonly string[] | null } | null
  reference?: {
    groupSource?: { profile?: { full_name?: string | null } | null; settings?: { protectionLevel?: ViewPermission | null } | null } | null
  } | null
}

const levelOf = (settings: { protectionLevel?: ViewPermission | null } | null | undefined) =>
  settings?.protectionLevel === ViewPermission.Unset ? undefined : settings?.protectionLevel

/** Who may see a card: the innermost place that says so decides. */
export function getVisibilityRefSetting(card: Place, parent: Place | null | undefined, t: TFunction) {
  const group = card.reference?.groupSource
  const levels = [
    { level: levelOf(card.library_settings), name: card.title, roles: card.library_settings?.accessRoleWhitelist },
    { level: levelOf(parent?.library_settings), name: parent?.title },
    { level: levelOf(group?.settings), isGroup: true },
  ]
  const found = levels.find(({ level }) => level)
  if (!found?.level) return undefined

  const { level, name, roles, isGroup } = found
  const isForAdmins = roles?.includes('admin') && !roles.includes('view')
  const members = isForAdmins
    ? t('common:global.nouns.visibility.admins_in', 'Admins in')
    : t('common:global.nouns.visibility.members_in', 'Members in')
  const display: Partial<Record<ViewPermission, string>> = {
    public: t('common:global.nouns.visibility.public', 'Public'),
    secret: isGroup ? t('common:global.nouns.visibility.unpublished', 'Unpublished') : t('common:global.nouns.visibility.secret', 'Secret'),
    private: `${members} ${group?.profile?.full_name || name || ''}`,
  }
  return { type: level, display: display[level] ?? '' }
}
