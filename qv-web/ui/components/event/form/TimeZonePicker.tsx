import { toSearchText } from 'qv-core/rules/searchText'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { SearchOverlayInput } from '../../../dsc/input/SearchOverlayInput'
import '../../../dsc/location/LocationPicker.css'
import { useModal } from '../../../dsc/overlay/useModal'
import { getTimeZoneOptions } from '../timeZones'

/** All time zones, searchable by city. Rendered in a modal, which closes after a choice. */
export function TimeZonePicker({ onSelect }: { onSelect(zone: string): void }) {
  const { t } = useTranslation()
  const { closeModal } = useModal()
  const [text, setText] = useState('')
  const found = getTimeZoneOptions().filter(({ value, label }) => toSearchText(`${value} ${label}`).includes(toSearchText(text)))
  return (
    <section className="location-picker">
      <header>
        <SearchOverlayInput
          isSearchOverlayOpen
          placeholder={t('common:eventGroupForm.search_time_zone', 'Search for a city')}
          value={text}
          onChange={setText}
        />
      </header>
      <ul>
        {found.map(({ value, label }) => (
          <li key={value}>
            <button
              type="button"
              onClick={() => {
                onSelect(value)
                closeModal()
              }}
            >
              {label}
            </button>
          </li>
        ))}
      </ul>
    </section>
  )
}
