import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { ReferenceType } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { useLocation, useNavigate } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { useAction } from '../../generic/useAction'
import { getReferenceLink } from '../cardReference'
import { CARD_BOOK, CARD_CHAPTER, CARD_SHELF } from '../cardTypes'
import type { CardScreenProps } from '../screens'
import '../../../dsc/overlay/ConfirmationDialog.css'

const CONTAINER_TYPES: readonly (string | null | undefined)[] = [CARD_CHAPTER, CARD_SHELF, CARD_BOOK]

/** Asks for confirmation, then deletes the card and removes it from all lists. */
export function DeleteCardConfirm({ card, activeQuery, close }: CardScreenProps) {
  const { t } = useTranslation()
  const [updateCard] = useUpdateCardMutation()
  const { pathname } = useLocation()
  const navigate = useNavigate()

  const [deleteCard, { isRunning }] = useAction(async () => {
    await updateCard({
      variables: { cardID: card._id, deleteCard: true },
      refetchQueries: activeQuery ? [activeQuery.query] : [],
      update(cache) {
        cache.evict({ id: cache.identify(card) })
        cache.gc()
      },
    })
    close()
    // Leave the card's own page, which no longer exists.
    if (!pathname.endsWith(`/${card.url}`)) return
    const chapterPath = card.reference ? getReferenceLink(card.reference, card.author, ReferenceType.Chapter) : '#'
    navigate(chapterPath === '#' ? '/' : chapterPath, { replace: true })
  })

  const question = t(
    'common:imports.qvWeb.ui.components.generic.lightBox.prompts.confirmation.confirm_deletion',
    'Do you want to delete this',
  )
  return (
    <div className="confirmation">
      <h2>{`${question} ${CONTAINER_TYPES.includes(card.type) ? card.type : 'post'}?`}</h2>
      <p>{t('common:delete_responses', "What others have written or achieved here will be lost as well. This can't be undone.")}</p>
      <div className="confirmation-buttons">
        <Button variant="secondary" onClick={close}>
          {t('common:global.no', 'No')}
        </Button>
        <Button variant="danger" loading={isRunning} onClick={deleteCard}>
          {t('common:global.yes', 'Yes')}
        </Button>
      </div>
    </div>
  )
}
