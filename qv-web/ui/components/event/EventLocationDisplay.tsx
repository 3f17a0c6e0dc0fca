import { useTranslation } from 'react-i18next'
import { GlobeIcon, LocationPinIcon } from '../../dsc/icons'
import { SmartLink } from '../../dsc/link/SmartLink'
import { type EventLocation, getEventLocationInfo } from './eventLocation'
import { isInPerson, isVirtual } from './eventTypes'
import './EventLocationDisplay.css'

interface LocationProps {
  source: EventLocation
}

/** The venue with a link to the map. */
export function EventVenueDisplay({ source }: LocationProps) {
  const { venueName, venueLink, formattedAddress, googleMapsLink } = getEventLocationInfo(source)
  return (
    <>
      {venueLink ? (
        <span>
          At{' '}
          <SmartLink className="venue-link" to={venueLink}>
            {venueName || venueLink}
          </SmartLink>
        </span>
      ) : (
        venueName && <span>{venueName}</span>
      )}
      <SmartLink className="formatted-address-link" to={googleMapsLink}>
        {formattedAddress}
      </SmartLink>
    </>
  )
}

/** The platform and link of an online event. */
export function EventVirtualLinkDisplay({ source }: LocationProps) {
  const { virtualLink, virtualPlatformName } = getEventLocationInfo(source)
  if (!virtualLink) return null
  return (
    <>
      {virtualPlatformName && <span>{virtualPlatformName}</span>}
      <SmartLink to={virtualLink}>{virtualLink}</SmartLink>
    </>
  )
}

/** All locations of an event, each with an icon. The server sends the link to a private meeting only to its members. */
export function EventLocations({ source }: { source: EventLocation | null | undefined }) {
  const { t } = useTranslation()
  if (!source) return null
  const { type, link, venue } = source
  return (
    <>
      {isInPerson(type) && venue?.location?.formatted_address && (
        <div className="event-icon venue">
          <LocationPinIcon size={18} />
          <p>
            <EventVenueDisplay source={source} />
          </p>
        </div>
      )}
      {isVirtual(type) && (
        <div className="event-icon virtual-link">
          <GlobeIcon size={18} />
          <p>{link ? <EventVirtualLinkDisplay source={source} /> : source.platformName || t('common:eventGroupForm.online', 'Online')}</p>
        </div>
      )}
    </>
  )
}
