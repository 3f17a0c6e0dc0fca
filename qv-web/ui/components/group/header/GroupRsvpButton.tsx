import { EventRSVP, type GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { RsvpButton } from '../../event/RsvpButton'
import { getGroupActionForRsvp, getRsvpMenuItems } from '../../event/rsvp'
import type { Group } from '../group'

type Guest = Pick<Group, 'currentUserIsMember' | 'currentUserIsInterested' | 'currentUserIsNotGoing' | 'groupActionsAllowed'>

export function getGroupRsvpStatus({
  currentUserIsMember,
  currentUserIsInterested,
  currentUserIsNotGoing,
}: Omit<Guest, 'groupActionsAllowed'>): EventRSVP {
  if (currentUserIsMember) return EventRSVP.Going
  if (currentUserIsInterested) return EventRSVP.Interested
  return currentUserIsNotGoing ? EventRSVP.NotGoing : EventRSVP.NoResponse
}

interface GroupRsvpButtonProps {
  group: Guest
  userId: string
  takeGroupActionForUser(userId: string, action: GroupAction | null): void
  loading: boolean
}

/** The viewer's RSVP to an event group. */
export function GroupRsvpButton({ group, userId, takeGroupActionForUser, loading }: GroupRsvpButtonProps) {
  const { t } = useTranslation()
  const status = getGroupRsvpStatus(group)
  const choose = (rsvp: EventRSVP) => takeGroupActionForUser(userId, getGroupActionForRsvp(rsvp) ?? null)
  const menuItems = getRsvpMenuItems(status, choose, t, group.groupActionsAllowed)
  // The event's hosts get no button, because they can't choose another answer.
  return (
    menuItems.some(({ selected }) => !selected) && <RsvpButton rsvpStatus={status} isAnswering={loading} dropdownMenuItems={menuItems} />
  )
}
