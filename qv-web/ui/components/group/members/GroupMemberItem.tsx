import { CustomFieldType, type GroupMembershipRole } from 'qv-core/graphql/generated/schemaTypes'
import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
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

export const GroupMemberItem = ({ group, source, role, actions }: GroupMemberItemProps) => (
  <MemberRow person={source} detail={getOrganization(source, group)}>
    <ConnectButton person={source} />
    <DropdownMenu menuList={() => actions.getMenu(source, role)} />
  </MemberRow>
)

/** The person's organization, if they shared it with this group at the sign-up. */
function getOrganization({ profile }: UserFragment, { _id }: GroupDetails) {
  const answers = profile?.customFields?.find(({ parentGroup }) => parentGroup?._id === _id)?.values
  const isShared = answers?.some((answer) => answer?.type === CustomFieldType.ProfileOrganization && answer.values?.[0])
  return isShared ? profile?.organization?.name : undefined
}
