import { useId } from 'react'
import { Button } from '../../../dsc/button/Button'
import { useModal } from '../../../dsc/overlay/useModal'
import { CardSearchForm } from '../../search/CardSearchForm'
import type { FoundCard } from '../../search/useCardSearch'

interface CardPickerProps {
  label: string
  /** Label of the button until a card is selected. */
  prompt: string
  searchTitle: string
  types: string[]
  card?: { title?: string | null } | null
  onSelect(card: FoundCard): void
  hint?: string
}

/** Selects a card by searching for it. */
export function CardPicker({ label, prompt, searchTitle, types, card, onSelect, hint }: CardPickerProps) {
  const { newModal } = useModal()
  const id = useId()
  function search() {
    const form = newModal(<CardSearchForm title={searchTitle} types={types} showEmpty addResult={select} />, {
      className: 'no-bottom-padding',
    })
    function select(card: FoundCard) {
      onSelect(card)
      form.close()
    }
  }
  return (
    <section className="card-picker">
      <p id={id} className="field-label">
        {label}
      </p>
      <Button variant="secondary" aria-describedby={id} onClick={search}>
        {card?.title || prompt}
      </Button>
      {hint && <p className="field-hint">{hint}</p>}
    </section>
  )
}
