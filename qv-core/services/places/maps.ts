import { getGoogleConfig } from 'qv-core/config/brandedConfig'

export interface PlaceSuggestion {
  place_id: string
  description: string
}

export interface GeocodedPlace {
  formatted_address: string
  geometry: { location: { lat(): number; lng(): number } }
  address_components: { short_name: string; types: string[] }[]
}

export interface MapPoint {
  lat: number
  lng: number
}
interface MapShape {
  setCenter(point: MapPoint): void
  setRadius(metres: number): void
  getBounds(): unknown
}
interface MapMarker {
  setPosition(point: MapPoint): void
  addListener(event: 'drag' | 'dragend', listener: (event: { latLng: { toJSON(): MapPoint } }) => void): void
}

/** The part of the maps service that the client uses. */
export interface Maps {
  /** Undefined with our own server, which can search places but has no maps. */
  Map?: new (
    element: Element,
    options: object,
  ) => { fitBounds(bounds: unknown): void }
  Marker?: new (options: object) => MapMarker
  Circle?: new (options: object) => MapShape
  places: {
    AutocompleteSessionToken: new () => object
    AutocompleteService: new () => {
      getPlacePredictions(
        request: { input: string; sessionToken?: object; types: string[] },
        callback: (places: PlaceSuggestion[] | null, status: string) => void,
      ): void
    }
  }
  Geocoder: new () => {
    geocode(request: { placeId: string }, callback: (places: GeocodedPlace[] | null, status: string) => void): void
  }
}

function loadScript(key: string): Promise<Maps> {
  return new Promise((resolve, reject) => {
    const page = window as typeof window & { google?: { maps: Maps }; onMapsReady?: () => void }
    page.onMapsReady = () => resolve(page.google!.maps)
    const script = document.createElement('script')
    script.src = `https://maps.googleapis.com/maps/api/js?${new URLSearchParams({ key, libraries: 'places', loading: 'async', callback: 'onMapsReady' })}`
    script.async = true
    script.onerror = () => reject(new Error('The maps service cannot be reached.'))
    document.head.append(script)
  })
}

let loading: Promise<Maps> | undefined

/** Uses the maps service if its key is configured, and the place search of this page's server otherwise. */
export function loadMaps(): Promise<Maps> {
  const key = getGoogleConfig().Maps_API_Key
  loading ??= (key ? loadScript(key) : import('./serverMaps').then(({ serverMaps }) => serverMaps)).catch((error) => {
    loading = undefined
    throw error
  })
  return loading
}
