import { appendNew, removeById } from 'qv-core/client/listUpdates'
import { useTranslation } from 'react-i18next'
import { SearchSelectCardList, SearchSelectTagList } from '../../../editing/SearchSelectCardList'
import { useCardValues } from '../../../editing/useCardValues'
import { CARD_BOOK, CARD_CHAPTER, CARD_LIBRARY, CARD_SHELF } from '../../cardTypes'
import type { CardEditState } from '../cardEditState'
import { CreateTagForm } from '../tags/CreateTagForm'
import { useCardEdit } from '../useCardEdit'

type Records<Name extends 'cardAggregation' | 'tagAggregation'> = NonNullable<CardEditState[Name]>

const SOURCES = [CARD_LIBRARY, CARD_SHELF, CARD_BOOK, CARD_CHAPTER]

/** Other sources whose posts the chapter also shows. */
export function CardAggregationInput() {
  const { t } = useTranslation()
  const { card } = useCardEdit()
  const { state, handleUpdateState } = useCardValues()
  const chosen = state.cardAggregation ?? []
  return (
    <SearchSelectCardList
      selected={chosen}
      types={SOURCES}
      isSelectable={({ _id }) => _id !== card._id}
      placeholderText={t('common:search_places', 'Search places...')}
      disableRenderChildren
      onSelect={(card) => handleUpdateState({ cardAggregation: appendNew(chosen, [card] as Records<'cardAggregation'>) })}
      removeItem={({ _id }) => handleUpdateState({ cardAggregation: removeById(chosen, _id) })}
    />
  )
}

/** Tags whose posts the chapter also shows. */
export function TagAggregationInput() {
  const { state, handleUpdateState } = useCardValues()
  const chosen = state.tagAggregation ?? []
  return (
    <>
      <CreateTagForm />
      <SearchSelectTagList
        selected={chosen}
        placeholderText="Search Tags..."
        onSelect={(tag) => handleUpdateState({ tagAggregation: appendNew(chosen, [tag] as Records<'tagAggregation'>) })}
        removeItem={({ _id }) => handleUpdateState({ tagAggregation: removeById(chosen, _id) })}
      />
    </>
  )
}
