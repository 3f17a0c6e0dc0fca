import { useTranslation } from 'react-i18next'
import { PlusIcon } from '../../dsc/icons'
import { SearchOverlayInput } from '../../dsc/input/SearchOverlayInput'
import { Row, RowButton } from '../../dsc/list/Row'
import { CenterModalHeaderFooter } from '../../dsc/overlay/CenterModalHeaderFooter'
import { type FoundCard, useCardSearch } from './useCardSearch'

interface CardSearchFormProps {
  title: string
  addResult(card: FoundCard): void
  /** Card types. */
  types?: string[]
  /** Include cards that contain no others. */
  showEmpty?: boolean
}

const ANY_TYPE: string[] = []

/** The content of a modal in which the user searches for a card and selects it. */
export function CardSearchForm({ title, addResult, types = ANY_TYPE, showEmpty }: CardSearchFormProps) {
  const { text, setText, cards } = useCardSearch(types, showEmpty)
  return (
    <CenterModalHeaderFooter title={title}>
      <SearchOverlayInput isSearchOverlayOpen value={text} onChange={setText} placeholder="Search" />
      <ul>
        {cards.map((card) => (
          <CardSearchResult key={card._id} card={card} addResult={addResult} />
        ))}
      </ul>
    </CenterModalHeaderFooter>
  )
}

function CardSearchResult({ card, addResult }: { card: FoundCard } & Pick<CardSearchFormProps, 'addResult'>) {
  const { t } = useTranslation()
  const { title, media, reference } = card
  const chapter = reference?.chapterSource
  // The `chapterSource` of a chapter is the chapter itself.
  const location = chapter && chapter._id !== card._id ? chapter.title : reference?.groupSource?.profile?.full_name
  return (
    <Row element="li" avatar={{ name: title, picture: media?.thumb, isPerson: false }} end={<PlusIcon />}>
      <RowButton aria-label={`${t('common:add', 'Add')} ${title ?? ''}`} onClick={() => addResult(card)}>
        {title}
      </RowButton>
      {location && <p>in {location}</p>}
    </Row>
  )
}
