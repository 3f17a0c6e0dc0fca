import { useCurrentUser } from 'qv-core/client/currentUser'
import { useGroupActions } from '../actions/useGroupActions'
import { canUserViewGroup, type DashboardGroup, type Group, isEventGroup } from '../group'
import { GroupChannelsButton } from './GroupChannelsButton'
import { GroupDashboardRsvpButton } from './GroupDashboardRsvpButton'
import { GroupPrimaryActionButton } from './GroupPrimaryActionButton'

interface MainActionProps {
  group: Group
  dashboardGroup?: DashboardGroup
  isSmall?: boolean
}

/** The main action: RSVP or tickets for an event, joining for users who can't view the group yet, otherwise the channels. */
export function MainAction({ group, dashboardGroup, isSmall }: MainActionProps) {
  const { currentUser } = useCurrentUser()
  const groupActions = useGroupActions({ group })
  if (isEventGroup(group)) return <GroupDashboardRsvpButton group={group} />
  if (!currentUser) return null
  if (!canUserViewGroup(group)) return <GroupPrimaryActionButton user={currentUser} {...groupActions} />
  return <GroupChannelsButton groupId={group._id} dashboardGroup={dashboardGroup} hideCount={isSmall} />
}
