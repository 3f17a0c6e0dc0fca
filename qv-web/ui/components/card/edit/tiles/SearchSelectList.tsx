import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../../dsc/button/Button'
import { TextField } from '../../../../dsc/input/TextField'
import { SearchBoxCards } from '../../../../dsc/select/SearchBoxCards'
import '../../../../dsc/style/tabStrip.css'
import { UrlField } from '../../../../dsc/input/UrlField'
import { isEmptyOrValidUrl } from '../../../../dsc/link/linkTarget'
import { useCardValues } from '../../../editing/useCardValues'
import { CARD_BOOK, CARD_CHAPTER, CARD_SHELF } from '../../cardTypes'
import { createExternalTile, type EditedTile, getTileOf } from './editedTile'
import './SearchSelectList.css'

const TABS = { cards: 'Add Card', groups: 'Add Group', external: 'Add External Link' }
type Tab = keyof typeof TABS

/** Adds a tile for a card or group from the search, or for an external URL. */
export function SearchSelectList({ add }: { add(tile: EditedTile): void }) {
  const [tab, setTab] = useState<Tab>('cards')
  const [text, setText] = useState('')
  return (
    <div className="search-select-list">
      <div role="tablist" className="tab-strip">
        {Object.entries(TABS).map(([id, label]) => (
          <button key={id} type="button" role="tab" aria-selected={id === tab} onClick={() => setTab(id as Tab)}>
            {label}
          </button>
        ))}
      </div>
      {tab === 'external' ? (
        <ExternalLinkForm add={add} />
      ) : (
        <SearchBoxCards
          key={tab}
          type={tab}
          types={[CARD_SHELF, CARD_BOOK, CARD_CHAPTER]}
          childrenTypes={[CARD_CHAPTER]}
          getChildren={10}
          showEmpty
          renderNoResults
          fullWidth
          placeholderText="Search"
          controlledInput={text}
          handleQueryInput={({ target }) => setText(target.value)}
          onSelect={(record) => add(getTileOf(record))}
        />
      )}
    </div>
  )
}

function ExternalLinkForm({ add }: { add(tile: EditedTile): void }) {
  const { t } = useTranslation()
  const { state, handleUpdateState } = useCardValues()
  const link = state.typedLink ?? { label: '', address: '' }

  function addLink(event: FormEvent) {
    event.preventDefault()
    const tile = createExternalTile(link.label, link.address)
    if (!tile) return
    add(tile)
    handleUpdateState({ typedLink: undefined })
  }
  return (
    <form onSubmit={addLink}>
      <TextField
        name="label"
        placeholder="Enter label for external link"
        maxLength={256}
        autoComplete="off"
        value={link.label}
        onChange={(label) => handleUpdateState({ typedLink: { ...link, label } })}
      />
      <UrlField
        name="address"
        placeholder="Enter external link URL"
        value={link.address}
        onChange={(address) => handleUpdateState({ typedLink: { ...link, address } })}
      />
      <Button type="submit" variant="secondary" disabled={!link.address.trim() || !isEmptyOrValidUrl(link.address)}>
        {t('common:add_link', 'Add Link')}
      </Button>
    </form>
  )
}
