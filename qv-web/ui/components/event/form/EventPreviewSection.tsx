import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { ModalSelect } from '../../../dsc/select/ModalSelect'
import { CoverCard } from '../../card/bodies/CoverCard'
import { DisplayCalendarWidget } from '../DisplayCalendarWidget'
import { EventDetailsList } from '../EventDetailsList'
import { EventPrivacyBubble } from '../EventGroupSummary'
import { type EventGroupDraft, toEventGroupInput } from './eventGroupDraft'

const EVENT_PRIVACY_OPTIONS: ViewPermission[] = [ViewPermission.Public, ViewPermission.Private]
const LABELS = { [ViewPermission.Public]: 'Public', [ViewPermission.Private]: 'Private', [ViewPermission.Secret]: 'Secret' }

interface EventPreviewSectionProps {
  state: EventGroupDraft
  changeProtectionLevel(level: ViewPermission): void
}

/** The event as people will find it, and who may. */
export function EventPreviewSection({ state, changeProtectionLevel }: EventPreviewSectionProps) {
  const { t } = useTranslation()
  const { title, thumbnail } = state.overview
  const { protectionLevel } = state.settings
  const details = toEventGroupInput(state).eventOverviewDetails as Parameters<typeof EventDetailsList>[0]['event']
  const explanations: Partial<Record<ViewPermission, string>> = {
    [ViewPermission.Public]: t('common:eventGroupForm.is_public', 'This event is public and anyone can view or join.'),
    [ViewPermission.Private]: t('common:eventGroupForm.is_private', 'This event is private and can only be joined via an invite.'),
  }
  return (
    <>
      <h3>{t('common:preview', 'Preview')}</h3>
      <article className="event-form-preview">
        <CoverCard title={title} picture={thumbnail} badge={<DisplayCalendarWidget dates={details.dates} />}>
          <EventPrivacyBubble eventPrivacy={protectionLevel} />
          <h3 dir="auto">{title}</h3>
          <EventDetailsList event={details} />
        </CoverCard>
      </article>
      <ModalSelect
        title={t('common:eventGroupForm.privacy', 'Event Privacy')}
        value={protectionLevel}
        options={EVENT_PRIVACY_OPTIONS}
        displayValues={LABELS}
        onChange={(level) => level && changeProtectionLevel(level)}
      />
      <p className="event-form-note">{explanations[protectionLevel]}</p>
    </>
  )
}
