import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import type { Group } from '../group/group'
import { isEventPast } from './eventDates'
import { RsvpButton } from './RsvpButton'

/** Takes a visitor to the sign-up, which also adds them to the event. */
export function VisitorRsvpButton({ group }: { group: Pick<Group, '_id' | 'groupActionsAllowed' | 'eventOverviewDetails'> }) {
  if (!group.groupActionsAllowed?.includes(GroupAction.LoggedOutRsvp) || isEventPast(group)) return null
  return <RsvpButton externalLink={`/signup?mode=email&groupId=${group._id}&returnTo=/g/${group._id}`} />
}
