import { ConnectionAction } from 'qv-core/graphql/generated/schemaTypes'
import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import { IconButton } from '../../../dsc/button/IconButton'
import { CheckmarkIcon, ClockIcon, PersonAddIcon } from '../../../dsc/icons'
import { getConnectAction } from '../../social/connectAction'
import { useProfileHeaderActions } from '../../social/useProfileHeaderActions'

const ICONS = {
  [ConnectionAction.RequestConnection]: PersonAddIcon,
  [ConnectionAction.AcceptConnection]: ClockIcon,
  [ConnectionAction.CancelRequestConnection]: ClockIcon,
  [ConnectionAction.Disconnect]: CheckmarkIcon,
}

/** The viewer's connection with a person, and the next step. */
export function ConnectButton({ person }: { person: UserFragment }) {
  const { getConnectActionText, handleConnectClick, userConnectLoading } = useProfileHeaderActions(person)
  const action = getConnectAction(person)
  if (!action) return null
  const ActionIcon = ICONS[action]
  return (
    <IconButton
      size="small"
      variant={action === ConnectionAction.RequestConnection ? 'quiet' : 'secondary'}
      label={getConnectActionText(person) ?? ''}
      loading={userConnectLoading}
      onClick={() => handleConnectClick(person)}
    >
      <ActionIcon size={18} />
    </IconButton>
  )
}
