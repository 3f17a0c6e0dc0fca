import { useCurrentUser } from 'qv-core/client/currentUser'
import { capitalizeWords } from 'qv-core/utilities/text'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { LocationPinIcon } from '../../dsc/icons'
import { StepSlider } from '../../dsc/input/StepSlider'
import { LocationPicker } from '../../dsc/location/LocationPicker'
import { type LatLong, type LocationValue, normalizeLocation } from '../../dsc/location/locationValue'
import { RadiusMap } from '../../dsc/location/RadiusMap'
import { useModal } from '../../dsc/overlay/useModal'
import { useLocationTypeLabel } from './eventLabels'
import { RadioLinkGroup } from './filter/EventFilterMenu'
import { EventLocationFilter } from './filter/eventFilters'
import { useDebouncedFilter } from './filter/useDebouncedFilter'
import { useEventFilters } from './filter/useEventFilters'

/** In miles. */
const DISTANCE_STEPS = [1, 2, 5, 10, 20, 40, 60, 80, 100, 250, 500]
const ANYWHERE = { location: null, location_display: '', distance: '' }

const isSameLocation = (one: LocationValue | null | undefined, other: LocationValue | null | undefined) =>
  one?.location.latitude === other?.location.latitude && one?.location.longitude === other?.location.longitude

/** Filters events by online or in person, and by distance. */
export function EventLocationSection() {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const { currentUser } = useCurrentUser()
  const { locationType, location, distance, change } = useEventFilters()
  const [currentLocation, setCurrentLocation] = useState<LocationValue>()
  // A place that was typed has no coordinates, so there is nothing to measure the distance from.
  const place = currentUser?.profile?.location
  const profileLocation = place?.location ? normalizeLocation(place) : null

  const choose = ({ location, formatted_address }: LocationValue) => change({ location, location_display: formatted_address })
  const chooseCurrentLocation = () =>
    navigator.geolocation?.getCurrentPosition(
      ({ coords: { latitude, longitude } }) => {
        const found = { formatted_address: '', location: { latitude, longitude } }
        setCurrentLocation(found)
        choose(found)
      },
      () => undefined,
    )
  const isProfileLocation = Boolean(location && profileLocation && isSameLocation(location, profileLocation))
  const isCurrentLocation = Boolean(location && currentLocation && isSameLocation(location, currentLocation))
  const isOtherLocation = Boolean(location && !isProfileLocation && !isCurrentLocation)

  return (
    <>
      <RadioLinkGroup
        value={locationType}
        values={Object.values(EventLocationFilter)}
        getChanges={(value) => ({ location_type: value, ...(value === 'virtual' && ANYWHERE) })}
        getDisplayText={useLocationTypeLabel()}
      />
      {locationType !== 'virtual' && (
        <div className="event-filter-choices">
          <button type="button" aria-pressed={!location} onClick={() => change(ANYWHERE)}>
            {t('common:all_locations', 'All Locations')}
          </button>
          {profileLocation && (
            <button type="button" aria-pressed={isProfileLocation} onClick={() => choose(profileLocation)}>
              {profileLocation.formatted_address || capitalizeWords(t('common:profile_location', 'Profile location'))}
            </button>
          )}
          <button type="button" aria-pressed={isCurrentLocation} onClick={chooseCurrentLocation}>
            {capitalizeWords(t('common:current_location', 'Current location'))}
          </button>
          <button type="button" aria-pressed={isOtherLocation} onClick={() => newModal(<LocationPicker onLocationSelect={choose} />)}>
            <LocationPinIcon size={18} />
            {(isOtherLocation && location?.formatted_address) || capitalizeWords(t('common:choose_location', 'Choose location'))}
          </button>
        </div>
      )}
      {locationType !== 'virtual' && location && (
        <DistanceSlider
          distance={distance ?? 40}
          center={location.location}
          name={location.formatted_address || (isCurrentLocation ? capitalizeWords(t('common:current_location', 'Current location')) : '')}
          onMove={(point) => choose({ formatted_address: '', location: point })}
        />
      )}
    </>
  )
}

interface DistanceSliderProps {
  distance: number
  center: LatLong
  name: string
  onMove(point: LatLong): void
}

function DistanceSlider({ distance, ...map }: DistanceSliderProps) {
  const { t } = useTranslation()
  const [value, setValue] = useDebouncedFilter('distance', String(distance))
  const miles = Number(value)
  return (
    <div className="event-filter-distance">
      {t('common:within', 'Within')} {value} {t('common:miles', 'Miles')}
      <StepSlider value={miles} steps={DISTANCE_STEPS} onChange={(chosen) => setValue(String(chosen))} hideTooltip hideInlineDisplay />
      <RadiusMap {...map} miles={miles} />
    </div>
  )
}
