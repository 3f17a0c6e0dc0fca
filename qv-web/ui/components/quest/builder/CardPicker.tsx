import { useId } from 'react'
import { Button } from '../../../dsc/button/Button'
import { useModal } from '../../../dsc/overlay/useModal'
import { CardSearchForm } from '../../search/CardSearchForm'
import type { FoundCard } from '../../search/useCardSearch'

interface ChosenCardProps {
  label: string
  /** Label of the button until a card is selected. */
  prompt: string
  searchTitle: string
  types: string[]
  card?: { title?: string | null } | null
  choose(card: FoundCard): void
  hint?: string
}

/** Selects a card by searching for it. */
export function ChosenCard({ label, prompt, searchTitle, types, card, choose, hint }: ChosenCardProps) {
  const { newModal } = useModal()
  const id = useId()
  function search() {
    const form = newModal(<CardSearchForm title={searchTitle} types={types} showEmpty addResult={take} />, {
      className: 'no-bottom-padding',
    })
    function take(found: FoundCard) {
      choose(found)
      form.close()
    }
  }
  return (
    <section className="builder-chosen-card">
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
