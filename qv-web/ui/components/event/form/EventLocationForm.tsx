import { useTranslation } from 'react-i18next'
import { LocationPinIcon } from '../../../dsc/icons'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { LocationPicker } from '../../../dsc/location/LocationPicker'
import { useModal } from '../../../dsc/overlay/useModal'
import { ModalSelect } from '../../../dsc/select/ModalSelect'
import { isInPerson, isVirtual, LocationType } from '../eventTypes'
import './EventLocationForm.css'
import type { LocationDraft } from './eventDraft'

const LOCATION_TYPE_LABELS = {
  [LocationType.inPerson]: 'In Person',
  [LocationType.virtual]: 'Virtual',
  [LocationType.both]: 'In Person & Virtual',
}
const LOCATION_TYPE_OPTIONS = [LocationType.inPerson, LocationType.virtual, LocationType.both]

interface EventLocationFormProps {
  state: LocationDraft
  onChange(place: LocationDraft): void
  customTitle?: string
}

/** A venue, a web address, or both. Hidden fields keep their values. */
export function EventLocationForm({ state, onChange, customTitle }: EventLocationFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.content.event' })
  const { t: translate } = useTranslation()
  const { newModal } = useModal()
  const { type, link, platformName, venue } = state
  const address = venue.location?.formatted_address
  const changeVenue = (changes: Partial<LocationDraft['venue']>) => onChange({ ...state, venue: { ...venue, ...changes } })
  const location = translate('common:location', 'Location')
  return (
    <>
      <h4>{location}</h4>
      <ModalSelect
        title={customTitle ?? t('event_location_prompt', 'Where will this event take place?*')}
        value={type}
        options={LOCATION_TYPE_OPTIONS}
        displayValues={LOCATION_TYPE_LABELS}
        onChange={(chosen) => chosen && onChange({ ...state, type: chosen })}
      />
      {isInPerson(type) && (
        <>
          <button
            type="button"
            className="event-location-button"
            onClick={() => newModal(<LocationPicker allowsAnyAddress onLocationSelect={(location) => changeVenue({ location })} />)}
          >
            <LocationPinIcon />
            <span>
              <small>{location}*</small>
              {address}
            </span>
          </button>
          <FilledTextField
            label={translate('common:eventGroupForm.venue_name', 'Venue Name')}
            value={venue.name}
            onChange={(name) => changeVenue({ name })}
          />
          <FilledTextField
            label={translate('common:eventGroupForm.venue_link', 'Venue Link')}
            value={venue.link}
            onChange={(link) => changeVenue({ link })}
          />
        </>
      )}
      {isVirtual(type) && (
        <>
          <FilledTextField
            label={t('event_link', 'Event Link')}
            required
            value={link}
            onChange={(text) => onChange({ ...state, link: text })}
          />
          <FilledTextField
            label={translate('common:eventGroupForm.platform', 'Platform (e.g. Zoom, Minecraft, etc)')}
            value={platformName}
            onChange={(text) => onChange({ ...state, platformName: text })}
          />
        </>
      )}
    </>
  )
}
