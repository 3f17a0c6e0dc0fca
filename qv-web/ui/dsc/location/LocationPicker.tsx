import { getGoogleConfig } from 'qv-core/config/brandedConfig'
import { useTranslation } from 'react-i18next'
import { LocationPinIcon, PencilIcon } from '../icons'
import { SearchOverlayInput } from '../input/SearchOverlayInput'
import { moveFocus } from '../menu/moveFocus'
import { SearchLoader } from '../select/SearchLoader'
import './LocationPicker.css'
import type { LocationValue } from './locationValue'
import { usePlacesAutocomplete } from './usePlacesAutocomplete'

interface LocationPickerProps {
  onLocationSelect(location: LocationValue): void
  /** Also accepts typed addresses that the maps service doesn't know. */
  allowsAnyAddress?: boolean
}

/** A place search for use in a modal. Choosing a place closes the modal. */
export function LocationPicker({ onLocationSelect, allowsAnyAddress }: LocationPickerProps) {
  const { t } = useTranslation()
  const { searchInput, actualSearchInput, setSearchInput, loading, locations, selectLocation, takeAsTyped } =
    usePlacesAutocomplete(onLocationSelect)
  const canTakeTyped = Boolean(allowsAnyAddress && searchInput.trim())
  const prompt = t('common:imports.qvWeb.ui.dsc.location.LocationPicker.prompt', 'Enter your location')

  return (
    <section
      role="group"
      className="location-picker"
      onKeyDown={(event) => moveFocus(event, [...event.currentTarget.querySelectorAll<HTMLElement>('input, li > button')])}
    >
      <header>
        <SearchOverlayInput isSearchOverlayOpen placeholder={prompt} value={searchInput} onChange={setSearchInput} />
      </header>
      <ul>
        {locations.map((place) => (
          <li key={place.place_id}>
            <button type="button" onClick={() => selectLocation(place)}>
              <LocationPinIcon />
              {place.description}
            </button>
          </li>
        ))}
        {canTakeTyped && (
          <li>
            <button type="button" onClick={takeAsTyped}>
              <PencilIcon />
              {t('common:imports.qvWeb.ui.dsc.location.LocationPicker.as_typed', {
                defaultValue: 'Use “{{address}}”',
                address: searchInput.trim(),
              })}
            </button>
          </li>
        )}
      </ul>
      <SearchLoader
        loading={loading}
        emptyResults={!loading && locations.length === 0 && actualSearchInput !== ''}
        emptyState={searchInput === '' && actualSearchInput === ''}
        areResults={locations.length > 0 || (canTakeTyped && !loading)}
        size={160}
        prompt={prompt}
      />
      {getGoogleConfig().Maps_API_Key && <footer>Powered by Google</footer>}
    </section>
  )
}
