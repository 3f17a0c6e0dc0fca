import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { Button, ButtonLink } from '../../dsc/button/Button'
import { useGroupActions } from '../group/actions/useGroupActions'
import { GroupRsvpButton } from '../group/header/GroupRsvpButton'
import type { EventGroup } from './EventGroupSummary'
import { isEventPast } from './eventDates'
import { VisitorRsvpButton } from './VisitorRsvpButton'

/** A link to an event group's page, and its main action, such as an RSVP. */
export function EventActionButtons({ group }: { group: EventGroup }) {
  const { t } = useTranslation()
  return (
    <div className="cover-card-actions">
      <ButtonLink variant="secondary" to={`/g/${group._id}`}>
        {t('common:details', 'Details')}
      </ButtonLink>
      {!isEventPast(group) && <MainEventAction group={group} />}
    </div>
  )
}

function MainEventAction({ group }: { group: EventGroup }) {
  const { currentUser } = useCurrentUser()
  const { primaryActionAvailable, takeGroupActionForUser, loading } = useGroupActions({ group })
  const { label, action, useRsvpButton } = primaryActionAvailable
  const userId = currentUser?._id ?? ''
  if (!label) return currentUser ? null : <VisitorRsvpButton group={group} />
  if (useRsvpButton) return currentUser && <GroupRsvpButton {...{ group, userId, takeGroupActionForUser, loading }} />
  return (
    <Button loading={loading} onClick={() => takeGroupActionForUser(userId, action)}>
      {label}
    </Button>
  )
}
