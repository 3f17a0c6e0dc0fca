import { expect, it } from 'vitest'
import { geoJsonToLatLong, normalizeLocation, placeToLocation } from './locationValue'

it.each([
  [null, null],
  [{ coordinates: [13.4, 52.5] }, { latitude: 52.5, longitude: 13.4 }],
  [{ coordinates: [13.4] }, { latitude: 0, longitude: 13.4 }],
  [{}, { latitude: 0, longitude: 0 }],
  [
    { latitude: 1, longitude: 2 },
    { latitude: 1, longitude: 2 },
  ],
])('geoJsonToLatLong turns %j into %j', (point, expected) => expect(geoJsonToLatLong(point)).toEqual(expected))

it('keeps the address of a stored location without coordinates', () => {
  expect(normalizeLocation(null)).toBeNull()
  expect(normalizeLocation({ formatted_address: 'Lisbon, Portugal', country: 'PT', city: null })).toEqual({
    formatted_address: 'Lisbon, Portugal',
    location: { latitude: 0, longitude: 0 },
    country: 'PT',
  })
})

it('a location has the short names of the chosen place, and no fields for what the place lacks', () => {
  const location = placeToLocation({
    formatted_address: 'Porto, Portugal',
    geometry: { location: { lat: () => 41.1, lng: () => -8.6 } },
    address_components: [
      { short_name: 'Porto', types: ['locality', 'political'] },
      { short_name: 'PT', types: ['country'] },
    ],
  })
  expect(location).toEqual({
    formatted_address: 'Porto, Portugal',
    location: { latitude: 41.1, longitude: -8.6 },
    city: 'Porto',
    country: 'PT',
  })
  expect(location.postal).toBeUndefined()
})
