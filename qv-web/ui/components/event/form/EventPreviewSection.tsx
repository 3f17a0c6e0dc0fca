import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { Toggle } from '../../../dsc/input/Toggle'
import { ModalSelect } from '../../../dsc/select/ModalSelect'
import { CoverCard } from '../../card/bodies/CoverCard'
import type { CalendarEvent } from '../calendarEntry'
import { DisplayCalendarWidget } from '../DisplayCalendarWidget'
import { EventPrivacyBubble } from '../EventGroupSummary'
import { EventLocations } from '../EventLocationDisplay'
import { formatEventDateTimeLabel } from '../eventDates'
import { getTicketPriceRange } from '../ticketPrices'
import { type EventGroupFormState, type EventSettings, toEventGroupInput } from './eventGroupDraft'

const EVENT_PRIVACY_OPTIONS: ViewPermission[] = [ViewPermission.Public, ViewPermission.Private]
const LABELS = { [ViewPermission.Public]: 'Public', [ViewPermission.Private]: 'Private', [ViewPermission.Secret]: 'Secret' }

interface EventPreviewSectionProps {
  state: EventGroupFormState
  change(settings: Partial<EventSettings>): void
}

/** A preview of the event, and the choice of who can see it. */
export function EventPreviewSection({ state, change }: EventPreviewSectionProps) {
  const { t } = useTranslation()
  const { title, thumbnail } = state.overview
  const { protectionLevel, approvalRequired } = state.settings
  const details = toEventGroupInput(state).eventOverviewDetails as CalendarEvent
  const explanations: Partial<Record<ViewPermission, string>> = {
    [ViewPermission.Public]: t('common:eventGroupForm.is_public', 'This event is public and anyone can view or join.'),
    [ViewPermission.Private]: approvalRequired
      ? t('common:eventGroupForm.is_private', 'This event is private and can only be joined via an invite.')
      : t(
          'common:eventGroupForm.is_found',
          'This event is private. Anyone who finds it can join, and only then sees where it takes place.',
        ),
  }
  const approval = t('common:approval_required', 'Approval Required')
  return (
    <>
      <h3>{t('common:preview', 'Preview')}</h3>
      <article className="event-form-preview" inert>
        <CoverCard title={title} picture={thumbnail} badge={<DisplayCalendarWidget dates={details.dates} />}>
          <div className="event-group-info">
            <EventPrivacyBubble eventPrivacy={protectionLevel} />
            <p className="event-group-date">{formatEventDateTimeLabel(details)}</p>
            <h3 dir="auto">{title}</h3>
            <EventLocations source={details.eventLocationSettings} />
            <p className="event-group-counts">{[getTicketPriceRange(state.products), '1 Attendee'].filter(Boolean).join(' • ')}</p>
          </div>
          <div className="cover-card-actions">
            <Button variant="secondary">{t('common:details', 'Details')}</Button>
          </div>
        </CoverCard>
      </article>
      <ModalSelect
        title={t('common:eventGroupForm.privacy', 'Event Privacy')}
        value={protectionLevel}
        options={EVENT_PRIVACY_OPTIONS}
        displayValues={LABELS}
        onChange={(level) =>
          level && level !== protectionLevel && change({ protectionLevel: level, approvalRequired: level === ViewPermission.Private })
        }
      />
      <p className="event-form-note">{explanations[protectionLevel]}</p>
      {protectionLevel === ViewPermission.Private && (
        <label className="event-form-switch">
          <span>
            {approval}
            <small>
              {t(
                'common:eventGroupForm.approval',
                'If enabled, users will not be automatically accepted into the event with the event code. They will fill out the custom survey as an application to the event, only being admitted by a host',
              )}
            </small>
          </span>
          <Toggle aria-label={approval} value={approvalRequired} onChange={(isOn) => change({ approvalRequired: isOn })} />
        </label>
      )}
    </>
  )
}
