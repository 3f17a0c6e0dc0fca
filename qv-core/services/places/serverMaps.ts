import { serverUrl } from 'qv-core/client/serverUrl'
import type { GeocodedPlace, Maps, PlaceSuggestion } from './maps'

type StoredPlace = Omit<GeocodedPlace, 'geometry'> & { geometry: { location: { lat: number; lng: number } } }

type Callback<Item> = (items: Item[] | null, status: string) => void

async function fetchItems<Item>(path: string, callback: Callback<Item>) {
  const items: Item[] | null = await fetch(serverUrl(path))
    .then(async (response) => (response.ok ? [await response.json()].flat() : null))
    .catch(() => null)
  callback(items, items ? (items.length ? 'OK' : 'ZERO_RESULTS') : 'UNKNOWN_ERROR')
}

/** Our own server's place search, with the interface of the maps service. */
export const serverMaps: Maps = {
  places: {
    AutocompleteSessionToken: Object,
    AutocompleteService: class {
      getPlacePredictions({ input }: { input: string }, callback: Callback<PlaceSuggestion>) {
        fetchItems<PlaceSuggestion>(`places?${new URLSearchParams({ query: input })}`, callback)
      }
    },
  },
  Geocoder: class {
    geocode({ placeId }: { placeId: string }, callback: Callback<GeocodedPlace>) {
      fetchItems<StoredPlace>(`places/${encodeURIComponent(placeId)}`, (places, status) =>
        callback(
          places?.map(({ geometry: { location }, ...place }) => ({
            ...place,
            geometry: { location: { lat: () => location.lat, lng: () => location.lng } },
          })) ?? null,
          status,
        ),
      )
    }
  },
}
