import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { CheckmarkIcon } from '../../dsc/icons'
import { useFailureToast } from '../generic/useFailureToast'
import type { Notifications } from './useNotifications'

export function ClearAllNotificationsButton({ markNotificationsRead }: Pick<Notifications, 'markNotificationsRead'>) {
  const { t } = useTranslation()
  const sayFailure = useFailureToast()
  return (
    <Button
      variant="quiet"
      size="small"
      className="clear-button"
      icon={<CheckmarkIcon size={16} />}
      onClick={() => markNotificationsRead().catch(sayFailure)}
    >
      {t('common:global.verbs.clear_all', 'Clear all')}
    </Button>
  )
}
