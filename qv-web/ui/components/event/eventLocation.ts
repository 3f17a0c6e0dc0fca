import type { EventLocationType } from 'qv-core/graphql/generated/schemaTypes'
import { geoJsonToLatLong, type StoredLocation } from '../../dsc/location/locationValue'

export interface EventLocation {
  type?: EventLocationType | null
  link?: string | null
  platformName?: string | null
  venue?: { name?: string | null; link?: string | null; location?: StoredLocation | null } | null
}

export function getEventLocationInfo({ type, link, platformName, venue }: EventLocation) {
  const point = geoJsonToLatLong(venue?.location?.location)
  const address = venue?.location?.formatted_address
  const query = point ? `${point.latitude}+${point.longitude}` : encodeURIComponent(address ?? '')
  return {
    locType: type,
    locLatitude: point?.latitude,
    locLongitude: point?.longitude,
    googleMapsLink: `http://maps.google.com/maps?z=12&t=m&q=loc:${query}`,
    venueName: venue?.name,
    venueLink: venue?.link,
    virtualLink: link,
    formattedAddress: address,
    virtualPlatformName: platformName,
  }
}
export type EventLocationInfo = ReturnType<typeof getEventLocationInfo>
