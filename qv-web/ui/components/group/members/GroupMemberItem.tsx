import { AccountStatus, CustomFieldType, type GroupMembershipRole } from 'qv-core/graphql/generated/schemaTypes'
import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import { useTranslation } from 'react-i18next'
import { DropdownMenu } from '../../../dsc/menu/DropdownMenu'
import type { GroupDetails } from '../group'
import { ConnectButton } from './ConnectButton'
import { MemberRow } from './MemberRow'
import type { MemberActions } from './useMemberActions'

interface GroupMemberItemProps {
  group: GroupDetails
  source: UserFragment
  role: GroupMembershipRole
  actions: MemberActions
}

export function GroupMemberItem({ group, source, role, actions }: GroupMemberItemProps) {
  const { t } = useTranslation()
  const label = source.accountStatus === AccountStatus.Inactive ? t('common:deactivated_member', 'Deactivated') : undefined
  return (
    <MemberRow person={source} label={label} detail={getOrganization(source, group)}>
      <ConnectButton person={source} />
      <DropdownMenu menuList={() => actions.getMenu(source, role)} />
    </MemberRow>
  )
}

/** The person's organization, if they shared it with this group at the sign-up. */
function getOrganization({ profile }: UserFragment, { _id }: GroupDetails) {
  const answers = profile?.customFields?.find(({ parentGroup }) => parentGroup?._id === _id)?.values
  const isShared = answers?.some((answer) => answer?.type === CustomFieldType.ProfileOrganization && answer.values?.[0])
  return isShared ? profile?.organization?.name : undefined
}
