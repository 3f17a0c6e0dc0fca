import { type FormEvent, useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../../dsc/button/Button'
import { TextField } from '../../../../dsc/input/TextField'
import { SearchBoxCards } from '../../../../dsc/select/SearchBoxCards'
import '../../../../dsc/style/tabStrip.css'
import { CARD_BOOK, CARD_CHAPTER, CARD_SHELF } from '../../cardTypes'
import { type EditedTile, getOutsideTile, getTileOf } from './editedTile'
import './SearchSelectList.css'

const TABS = { cards: 'Add Card', groups: 'Add Group', outside: 'Add External Link' }
type Tab = keyof typeof TABS

const NO_LINK = { externalLinkLabel: '', externalLink: '' }
const LINK_FIELDS = [
  { name: 'externalLinkLabel', placeholder: 'Enter label for external link' },
  { name: 'externalLink', placeholder: 'Enter external link URL' },
] as const

interface ExternalLinkFormProps {
  /** The link as far as it is typed; nothing without an address. */
  write(tile: EditedTile | undefined): void
  finish(): void
}

/** Finds a card or a group, or takes an address, for one more tile. */
export function SearchSelectList({ add, ...outside }: ExternalLinkFormProps & { add(tile: EditedTile): void }) {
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
      {tab === 'outside' ? (
        <ExternalLinkForm {...outside} />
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

function ExternalLinkForm({ write, finish }: ExternalLinkFormProps) {
  const { t } = useTranslation()
  const [link, setLink] = useState(NO_LINK)
  const leave = useEffectEvent(finish)
  useEffect(() => () => leave(), [])

  function change(next: typeof NO_LINK) {
    setLink(next)
    write(getOutsideTile(next.externalLinkLabel, next.externalLink))
  }
  function addLink(event: FormEvent) {
    event.preventDefault()
    finish()
    setLink(NO_LINK)
  }
  return (
    <form onSubmit={addLink}>
      {LINK_FIELDS.map((field) => (
        <TextField
          key={field.name}
          {...field}
          maxLength={256}
          autoComplete="off"
          value={link[field.name]}
          onChange={(value) => change({ ...link, [field.name]: value })}
        />
      ))}
      <Button type="submit" variant="secondary" disabled={!link.externalLink.trim()}>
        {t('common:add_link', 'Add Link')}
      </Button>
    </form>
  )
}
