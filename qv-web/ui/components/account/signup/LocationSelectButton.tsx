import { LocationPinIcon } from '../../../dsc/icons'
import { LocationPicker } from '../../../dsc/location/LocationPicker'
import type { LocationValue } from '../../../dsc/location/locationValue'
import { ModalType } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import '../../../dsc/select/SelectButton.css'
import { COUNTRY_NAMES, CountryFlag } from '../../generic/countries'
import './LocationSelectButton.css'

interface LocationSelectButtonProps {
  country: string
  location: LocationValue | null
  onChange(country: string, location: LocationValue): void
}

export function LocationSelectButton({ country, location, onChange }: LocationSelectButtonProps) {
  const { newModal } = useModal({ mobile: ModalType.Center })
  const pick = () => newModal(<LocationPicker onLocationSelect={(location) => onChange(location.country ?? '', location)} />)
  return (
    <button type="button" className="select-button location-select-button" aria-haspopup="dialog" onClick={pick}>
      <span className={country ? undefined : 'select-button-prompt'}>{COUNTRY_NAMES[country] ?? 'Select Location...'}</span>
      {country ? <CountryFlag countryCode={location?.country ?? country} /> : <LocationPinIcon size={18} />}
    </button>
  )
}
