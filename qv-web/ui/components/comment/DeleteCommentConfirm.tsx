import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import '../../dsc/overlay/ConfirmationDialog.css'

interface DeleteCommentConfirmProps {
  isReply: boolean
  handleDelete(): void
  toggleModal(): void
}

export function DeleteCommentConfirm({ isReply, handleDelete, toggleModal }: DeleteCommentConfirmProps) {
  const { t } = useTranslation()
  return (
    <div className="confirmation">
      <h2>
        {t(
          'common:imports.qvWeb.ui.components.card.modules.engagement.drawer.comments.commentBlock.confirm_delete_comment',
          'Delete this comment?',
        )}
      </h2>
      {!isReply && <p>{t('common:delete_replies', 'All replies to it will be deleted as well.')}</p>}
      <div className="confirmation-buttons">
        <Button variant="secondary" onClick={toggleModal}>
          {t('common:global.no', 'No')}
        </Button>
        <Button variant="danger" onClick={handleDelete}>
          {t('common:global.yes', 'Yes')}
        </Button>
      </div>
    </div>
  )
}
