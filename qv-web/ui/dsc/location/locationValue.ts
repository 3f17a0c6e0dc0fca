import type { LocationInput } from 'qv-core/graphql/generated/schemaTypes'
import type { GeocodedPlace } from 'qv-core/services/places/maps'

export interface LatLong {
  latitude: number
  longitude: number
}

export interface LocationValue {
  formatted_address: string
  location: LatLong
  city?: string
  state?: string
  country?: string
  postal?: string
}

export interface GeoJsonPoint {
  coordinates?: (number | null)[] | null
}

type Point = GeoJsonPoint | LatLong

/** A location as returned by the server. */
export type StoredLocation = { formatted_address?: string | null; location?: Point | null } & {
  [Part in 'city' | 'state' | 'country' | 'postal']?: string | null
}

export function placeToLocation(place: GeocodedPlace): LocationValue {
  const part = (type: string) => place.address_components.find(({ types }) => types.includes(type))?.short_name
  const { lat, lng } = place.geometry.location
  return {
    formatted_address: place.formatted_address,
    location: { latitude: lat(), longitude: lng() },
    city: part('locality'),
    state: part('administrative_area_level_1'),
    country: part('country'),
    postal: part('postal_code'),
  }
}

export function geoJsonToLatLong(point?: Point | null): LatLong | null {
  if (!point) return null
  if ('latitude' in point && 'longitude' in point) return point
  const [longitude, latitude] = (point as GeoJsonPoint).coordinates ?? []
  return { latitude: latitude ?? 0, longitude: longitude ?? 0 }
}

export function normalizeLocation(stored?: StoredLocation | null): LocationValue | null {
  if (!stored) return null
  return {
    formatted_address: stored.formatted_address ?? '',
    location: geoJsonToLatLong(stored.location) ?? { latitude: 0, longitude: 0 },
    city: stored.city ?? undefined,
    state: stored.state ?? undefined,
    country: stored.country ?? undefined,
    postal: stored.postal ?? undefined,
  }
}

/** An address without coordinates is sent without them. A map would show 0/0 in the ocean. */
export function toAddressInput({ location, ...address }: LocationValue): LocationInput {
  return location.latitude || location.longitude ? { ...address, location } : address
}
