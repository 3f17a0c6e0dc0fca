import { logger } from 'qv-core/services/logger'
import type { Maps } from 'qv-core/services/places/maps'
import { createCtx } from 'qv-core/utilities/createCtx'
import { type ReactNode, useCallback, useEffect, useMemo, useState } from 'react'

const log = logger('dsc/location/GoogleMapsProvider')

interface MapServices {
  maps: Maps | null
  autocomplete?: InstanceType<Maps['places']['AutocompleteService']>
  geocoder?: InstanceType<Maps['Geocoder']>
}

const [useMapsContext, MapsContextProvider] = createCtx<MapServices & { load(): void }>()

/** Provides the maps services, which are loaded when the first screen needs them. */
export function GoogleMapsProvider({ children }: { children: ReactNode }) {
  const [services, setServices] = useState<MapServices>({ maps: null })
  const load = useCallback(() => {
    import('qv-core/services/places/maps')
      .then(({ loadMaps }) => loadMaps())
      .then((maps) => setServices({ maps, autocomplete: new maps.places.AutocompleteService(), geocoder: new maps.Geocoder() }), log.error)
  }, [])
  return <MapsContextProvider value={useMemo(() => ({ ...services, load }), [services, load])}>{children}</MapsContextProvider>
}

export function useGoogleMaps(): MapServices {
  const { load, ...services } = useMapsContext()
  const isLoaded = services.maps !== null
  useEffect(() => {
    if (!isLoaded) load()
  }, [isLoaded, load])
  return services
}
