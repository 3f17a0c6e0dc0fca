import { useCurrentUser } from 'qv-core/client/currentUser'
import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { CheckmarkIcon, TicketIcon } from '../../../dsc/icons'
import { VisitorRsvpButton } from '../../event/VisitorRsvpButton'
import { useGroupActions } from '../actions/useGroupActions'
import type { Group } from '../group'
import { GroupRsvpButton } from './GroupRsvpButton'
import { HeaderButton } from './HeaderButton'

const TICKET_ACTIONS: readonly unknown[] = [
  GroupAction.PurchaseAccess,
  GroupAction.ViewPurchasedProducts,
  GroupAction.EditProducts,
  GroupAction.LoggedOutPurchaseAccess,
]

/** The main action for an event: the RSVP, or buying and managing tickets. */
export function GroupDashboardRsvpButton({ group }: { group: Group }) {
  const { currentUser } = useCurrentUser()
  const { primaryActionAvailable, takeGroupActionForUser, loading } = useGroupActions({ group })
  const { label, action, useRsvpButton } = primaryActionAvailable
  if (!label) return currentUser ? null : <VisitorRsvpButton group={group} />
  if (useRsvpButton) {
    return currentUser && <GroupRsvpButton {...{ group, userId: currentUser._id, takeGroupActionForUser, loading }} />
  }
  return (
    <HeaderButton
      isMain
      icon={TICKET_ACTIONS.includes(action) ? <TicketIcon /> : <CheckmarkIcon />}
      onClick={() => takeGroupActionForUser(currentUser?._id ?? '', action)}
    >
      {label}
    </HeaderButton>
  )
}
