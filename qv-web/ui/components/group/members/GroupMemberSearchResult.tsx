import { GroupMembershipRole } from 'qv-core/graphql/generated/schemaTypes'
import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { MinusIcon, PlusIcon } from '../../../dsc/icons'
import { DropdownMenu } from '../../../dsc/menu/DropdownMenu'
import type { GroupDetails } from '../group'
import { useGroupText } from '../groupText'
import { MemberRow } from './MemberRow'
import { getStanding } from './standing'
import type { MemberActions } from './useMemberActions'

interface GroupMemberSearchResultProps {
  group: GroupDetails
  member: UserFragment & { roleForGroup?: GroupMembershipRole | null }
  actions: MemberActions
  detail?: string | null
}

/** A person who may or may not be a member, with buttons to add or remove them. */
export function GroupMemberSearchResult({ group, member, actions, detail }: GroupMemberSearchResultProps) {
  const { t } = useTranslation()
  const text = useGroupText(group)
  const role = member.roleForGroup ?? GroupMembershipRole.None
  const { label, canAdd, canRemove } = getStanding(role, text)
  const name = member.profile?.full_name ?? ''
  return (
    <li>
      <MemberRow person={member} label={label} detail={detail}>
        {canAdd && (
          <IconButton
            variant="secondary"
            size="small"
            label={`${t('common:global.verbs.add', 'Add')} ${name}`}
            onClick={() => actions.add(member)}
          >
            <PlusIcon size={18} />
          </IconButton>
        )}
        {canRemove && (
          <IconButton size="small" label={`${t('common:global.verbs.remove', 'Remove')} ${name}`} onClick={() => actions.remove(member)}>
            <MinusIcon size={18} />
          </IconButton>
        )}
        {group.currentUserIsAdmin && <DropdownMenu menuList={() => actions.getMenu(member, role)} />}
      </MemberRow>
    </li>
  )
}
