import { logger } from 'qv-core/services/logger'
import type { PlaceSuggestion } from 'qv-core/services/places/maps'
import { useDebouncedState } from 'qv-core/utilities/timers'
import { useEffect, useMemo, useState } from 'react'
import { useModal } from '../overlay/useModal'
import { useGoogleMaps } from './GoogleMapsProvider'
import { type LocationValue, placeToLocation } from './locationValue'

const log = logger('dsc/location/usePlacesAutocomplete')

export function usePlacesAutocomplete(onLocationSelect: (location: LocationValue) => void) {
  const { maps, autocomplete, geocoder } = useGoogleMaps()
  const { closeModal } = useModal()
  const sessionToken = useMemo(() => maps && new maps.places.AutocompleteSessionToken(), [maps])
  const [searchInput, actualSearchInput, setText] = useDebouncedState('')
  const [loading, setLoading] = useState(false)
  const [locations, setLocations] = useState<PlaceSuggestion[]>([])

  function setSearchInput(text: string) {
    if (text) setLoading(true)
    setText(text)
  }

  useEffect(() => {
    if (!actualSearchInput) {
      setLocations([])
      setLoading(false)
      return
    }
    if (!autocomplete || !sessionToken) return
    let isCurrent = true
    setLoading(true)
    autocomplete.getPlacePredictions({ input: actualSearchInput, sessionToken, types: ['geocode'] }, (places, status) => {
      if (status !== 'OK') log.warn(`Google Places Services Error: ${status}`)
      if (!isCurrent) return
      setLocations(places ?? [])
      setLoading(false)
    })
    return () => {
      isCurrent = false
    }
  }, [actualSearchInput, autocomplete, sessionToken])

  function selectLocation({ place_id }: PlaceSuggestion) {
    geocoder?.geocode({ placeId: place_id }, (places, status) => {
      if (status !== 'OK') log.warn(`Google Geocoder Service Error: ${status}`)
      if (places?.length && closeModal()) onLocationSelect(placeToLocation(places[0]))
    })
  }

  /** Accepts an address that the maps service doesn't know. The coordinates 0/0 stand for none. */
  function takeAsTyped() {
    if (closeModal()) onLocationSelect({ formatted_address: searchInput.trim(), location: { latitude: 0, longitude: 0 } })
  }

  return { searchInput, actualSearchInput, setSearchInput, loading, locations, selectLocation, takeAsTyped }
}
