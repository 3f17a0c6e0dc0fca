import { useTranslation } from 'react-i18next'
import { ImagesSelector } from '../../../dsc/image/ImagesSelector'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { EventLocationForm } from './EventLocationForm'
import type { OverviewDraft } from './eventDraft'
import { NameField } from './NameField'

interface EventOverviewSectionProps {
  state: OverviewDraft
  change(changes: Partial<OverviewDraft>): void
  /** Offers a cover image, but no thumbnail. */
  singleImageUpload?: boolean
  /** URL of an external page for RSVPs. */
  rsvpLink?: string
  changeRsvpLink?(link: string): void
}

export function EventOverviewSection({ state, change, singleImageUpload, rsvpLink, changeRsvpLink }: EventOverviewSectionProps) {
  const { t } = useTranslation()
  const { title, description, coverImage, thumbnail, place } = state
  return (
    <>
      <h3>{t('common:overview', 'Overview')}</h3>
      <h4>{t('common:main_image', 'Main Image')}</h4>
      <ImagesSelector
        hasInitials
        title={title}
        coverImage={coverImage}
        thumbImage={thumbnail}
        coverTarget="coverImage"
        thumbTarget={!singleImageUpload && 'thumbnail'}
        handleUpdateState={change}
      />
      <NameField label={t('common:title', 'Title')} value={title} onChange={(text) => change({ title: text })} />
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
