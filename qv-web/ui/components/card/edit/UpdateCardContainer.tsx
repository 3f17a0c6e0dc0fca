import { useCardToEditQuery } from 'qv-core/graphql/card/generated/queries'
import { useLastKnown } from 'qv-core/utilities/useLastKnown'
import { useTranslation } from 'react-i18next'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { useIsUploading } from '../../../dsc/overlay/useCloseGuard'
import { EditScreenHeader } from '../../editing/EditScreenHeader'
import { FormDraft } from '../../editing/FormDraft'
import { CardValuesProvider } from '../../editing/useCardValues'
import type { ContentCard } from '../contentCard'
import type { CardScreenProps } from '../screens'
import type { EditedCard } from './cardEditState'
import { UpdateForm } from './UpdateForm'
import { CardEditProvider, useCardEditValue } from './useCardEdit'

interface UpdateCardProps extends Omit<CardScreenProps, 'card'> {
  card: Pick<ContentCard, 'url'>
}

/** Edits a card of any type, starting from the latest data of the server. */
export default function UpdateCardContainer(props: UpdateCardProps) {
  const { data, error, loading, refetch } = useCardToEditQuery({
    variables: { url: props.card.url ?? '' },
    fetchPolicy: 'network-only',
  })
  const { t } = useTranslation('card')
  const card = useLastKnown(data?.cardByUrl)
  if (card)
    return (
      <FormDraft type="edit" draftKey={card._id}>
        <CardEditor {...props} card={card} />
      </FormDraft>
    )
  return (
    <div className="edit-screen">
      <EditScreenHeader handleClose={props.close} />
      {loading && <LoadingIndicator count={2} />}
      {error && <LoadFailure error={error} retry={refetch} />}
      {data && <EmptyState type="error" declaration={t('gone', 'This no longer exists, or you have no access to it.')} />}
    </div>
  )
}

function CardEditor(props: Omit<CardScreenProps, 'card'> & { card: EditedCard }) {
  const { edit, values } = useCardEditValue(props)
  const isUploading = useIsUploading()
  return (
    <CardEditProvider value={{ ...edit, isSaving: edit.isSaving || isUploading }}>
      <CardValuesProvider value={values}>
        <div className="edit-screen">
          <UpdateForm />
        </div>
      </CardValuesProvider>
    </CardEditProvider>
  )
}
