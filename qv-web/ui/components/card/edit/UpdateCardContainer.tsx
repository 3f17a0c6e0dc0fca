import { useLibraryCardToEditQuery } from 'qv-core/graphql/card/generated/queries'
import { useTranslation } from 'react-i18next'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import type { CardScreenProps } from '../screens'
import { type EditedCard, isLibraryCard } from './cardEditState'
import { EditScreenHeader } from './screen/EditScreenHeader'
import { UpdateForm } from './UpdateForm'
import './UpdateCardContainer.css'
import { CardEditProvider, useEditOf } from './useCardEdit'

/** Changes a card of any kind. */
export default function UpdateCardContainer(props: CardScreenProps) {
  const { t } = useTranslation()
  // Menus know only a part of a shelf, book or chapter.
  const isPartial = isLibraryCard(props.card)
  const { data, error, loading } = useLibraryCardToEditQuery({
    variables: { url: props.card.url ?? '' },
    skip: !isPartial,
    fetchPolicy: 'network-only',
  })
  const card = isPartial ? data?.cardByUrl : props.card
  if (card) return <CardEditor {...props} card={card} />
  return (
    <div className="edit-screen">
      <EditScreenHeader handleClose={props.close} />
      {loading && <LoadingIndicator type="skeleton" count={2} />}
      {error && <EmptyState type="error" declaration={t('common:action_failed', "That didn't work. Please try again.")} />}
    </div>
  )
}

function CardEditor(props: Omit<CardScreenProps, 'card'> & { card: EditedCard }) {
  return (
    <CardEditProvider value={useEditOf(props)}>
      <div className="edit-screen">
        <UpdateForm />
      </div>
    </CardEditProvider>
  )
}
