import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { useCountPostsQuery } from 'qv-core/graphql/card/generated/queries'
import { use, useState } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { Button } from '../../dsc/button/Button'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import '../../dsc/overlay/ConfirmationDialog.css'
import { CARD_CHAPTER } from '../card/cardTypes'
import { useAction } from '../generic/useAction'

interface DeleteLibraryCardProps {
  card: { _id: string; type?: string | null; title?: string | null }
  /** Where to go after the deletion. Set it if the user is on the card's own page. */
  redirectTo?: string
  close(): void
}

/** Deletes a shelf, book or chapter with all its contents. Asks for confirmation first, twice for a shelf or book. */
export function DeleteLibraryCard({ card, redirectTo, close }: DeleteLibraryCardProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.generic.leftNavigation' })
  const { t: translate } = useTranslation()
  const { showToast } = use(ToastContext)
  const navigate = useNavigate()
  const [isConfirmed, setIsConfirmed] = useState(card.type === CARD_CHAPTER)
  const [updateCard, { client }] = useUpdateCardMutation()
  const count = useCountPostsQuery({ variables: { _id: card._id } }).data?.card?.postCount
  const names = { cardType: translate(`common:global.constants.cards.types.${card.type}`).toLowerCase(), cardTitle: card.title }

  const [deleteCard, { isRunning }] = useAction(async () => {
    await updateCard({ variables: { cardID: card._id, deleteCard: true } })
    close()
    // Leave the card's page first, or it would report a missing card.
    if (redirectTo) flushSync(() => navigate(redirectTo))
    client.cache.evict({ id: `ContentCard:${card._id}` })
    client.cache.gc()
    showToast(t('delete_success', { defaultValue: '“{{cardTitle}}” has been deleted.', ...names }), null, 5000)
  })

  return (
    <div className="confirmation">
      <h2>
        {isConfirmed
          ? t('confirm_delete_final', { defaultValue: 'Delete “{{cardTitle}}” with everything in it? This can’t be undone.', ...names })
          : t('confirm_delete', { defaultValue: 'Do you want to delete the {{cardType}} “{{cardTitle}}”?', ...names })}
      </h2>
      {Boolean(count) && (
        <p>
          {t('posts_go', {
            count,
            defaultValue_one: 'One post will be deleted with it.',
            defaultValue: '{{count}} posts will be deleted with it.',
          })}
        </p>
      )}
      <div className="confirmation-buttons">
        <Button variant="secondary" onClick={close}>
          {translate('common:cancel', 'Cancel')}
        </Button>
        <Button variant="danger" loading={isRunning} onClick={isConfirmed ? deleteCard : () => setIsConfirmed(true)}>
          {t('delete', 'Delete')}
        </Button>
      </div>
    </div>
  )
}
