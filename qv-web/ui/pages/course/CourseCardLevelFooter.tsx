import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { ArrowLeftIcon, CloseIcon } from '../../dsc/icons'
import { DscButton } from '../../dsc/pager/DscButton'

interface CourseCardLevelFooterProps {
  canFinish: boolean
  finish(): void
  leave(): void
}

export function CourseCardLevelFooter({ canFinish, finish, leave }: CourseCardLevelFooterProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  return (
    <footer className="question-pager-footer course-card-level-footer">
      <DscButton className="back-button" aria-label={t('common:global.verbs.back', 'Back')} onClick={() => navigate(-1)}>
        <ArrowLeftIcon strokeWidth={3} />
      </DscButton>
      <DscButton type="medium" className="finish-button" disabled={!canFinish} onClick={finish}>
        Finish
      </DscButton>
      <DscButton className="x-button" aria-label={t('common:close', 'Close')} onClick={leave}>
        <CloseIcon strokeWidth={3} />
      </DscButton>
    </footer>
  )
}
