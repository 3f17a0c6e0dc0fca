import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { useId } from 'react'
import { useTranslation } from 'react-i18next'
import { IncrementStepper } from '../../../dsc/input/IncrementStepper'
import { useDraftState } from '../../editing/FormDraft'
import { useErrorToast } from '../../generic/useErrorToast'
import type { FormCard, NewPostFormProps } from './newPostFormProps'

/** Lets editors of a chapter choose the position of a new card. */
export function useCardPosition({ chapter, submit }: Pick<NewPostFormProps, 'chapter' | 'submit'>) {
  const { t } = useTranslation()
  const id = useId()
  const showError = useErrorToast()
  const [updateCard] = useUpdateCardMutation()
  const [rankOrder, setRankOrder] = useDraftState<number | false>('position', false)

  const positionField = chapter?.loggedInUserCanEdit && (
    <div>
      <label className="field-label" htmlFor={id}>
        {t('common:imports.qvWeb.ui.components.card.updateCard.postBoxUpdateForm.display_order', 'Position')}
      </label>
      <IncrementStepper id={id} value={rankOrder} onChange={setRankOrder} />
    </div>
  )

  async function submitAtPosition(form: FormCard) {
    const card = await submit(form)
    // There is no card yet if it was only attached to a post, or if creating it failed.
    if (card && rankOrder !== false) updateCard({ variables: { cardID: card._id, rankOrder } }).catch(showError)
  }
  return { positionField, submitAtPosition }
}
