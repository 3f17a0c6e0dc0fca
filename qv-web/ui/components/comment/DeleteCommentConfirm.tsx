import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import '../card/menu/CardQuestion.css'

interface DeleteCommentConfirmProps {
  handleDelete(): void
  toggleModal(): void
}

export function DeleteCommentConfirm({ handleDelete, toggleModal }: DeleteCommentConfirmProps) {
  const { t } = useTranslation()
  return (
    <div className="card-question">
      <h3>
        {t(
          'common:imports.qvWeb.ui.components.card.modules.engagement.drawer.comments.commentBlock.confirm_delete_comment',
          'Delete this comment?',
        )}
      </h3>
      <div className="card-question-buttons">
        <Button variant="secondary" onClick={toggleModal}>
          {t('common:global.no', 'No')}
        </Button>
        <Button onClick={handleDelete}>{t('common:global.yes', 'Yes')}</Button>
      </div>
    </div>
  )
}
