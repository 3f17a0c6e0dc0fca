import { useTranslation } from 'react-i18next'
import { ImagesSelector } from '../../../dsc/image/ImagesSelector'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { EventLocationForm } from './EventLocationForm'
import { LONGEST_TITLE, type OverviewDraft } from './eventDraft'

interface EventOverviewSectionProps {
  state: OverviewDraft
  change(changes: Partial<OverviewDraft>): void
  /** The cover alone. */
  singleImageUpload?: boolean
  /** Where people answer outside; absent where they always answer here. */
  rsvpLink?: string
  changeRsvpLink?(link: string): void
}

/** What an event is, and where. */
export function EventOverviewSection({ state, change, singleImageUpload, rsvpLink, changeRsvpLink }: EventOverviewSectionProps) {
  const { t } = useTranslation()
  const { title, description, coverImage, thumbnail, place } = state
  const isTooLong = title.length > LONGEST_TITLE
  return (
    <>
      <h3>{t('common:overview', 'Overview')}</h3>
      <ImagesSelector
        title={title}
        coverImage={coverImage}
        thumbImage={thumbnail}
        coverTarget="coverImage"
        thumbTarget={!singleImageUpload && 'thumbnail'}
        handleUpdateState={change}
      />
      <FilledTextField
        label={t('common:title', 'Title')}
        required
        value={title}
        onChange={(text) => change({ title: text })}
        error={isTooLong}
        helperText={isTooLong ? t('common:eventGroupForm.title_too_long', 'A title has 50 characters at most.') : undefined}
      />
      <FilledTextField
        label={t('common:description', 'Description')}
        multiline
        value={description}
        onChange={(text) => change({ description: text })}
      />
      <EventLocationForm state={place} onChange={(place) => change({ place })} />
      {changeRsvpLink && (
        <FilledTextField
          label={t('common:imports.qvWeb.ui.components.content.event.event_rsvp_link', 'RSVP Link')}
          value={rsvpLink}
          onChange={changeRsvpLink}
        />
      )}
    </>
  )
}
