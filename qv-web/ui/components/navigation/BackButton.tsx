import { useTranslation } from 'react-i18next'
import { useLocation, useNavigate } from 'react-router'
import { IconButton } from '../../dsc/button/IconButton'
import { ArrowLeftIcon } from '../../dsc/icons'
import { hasBackButton } from './hasBackButton'

export function BackButton({ className }: { className?: string }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { pathname } = useLocation()
  if (!hasBackButton(pathname) || window.history.length < 2) return null

  return (
    <IconButton className={className} label={t('common:back', 'Back')} onClick={() => navigate(-1)}>
      <ArrowLeftIcon size={22} />
    </IconButton>
  )
}
