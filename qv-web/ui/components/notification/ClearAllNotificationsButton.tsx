import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { CheckmarkIcon } from '../../dsc/icons'
import { useAction } from '../generic/useAction'
import type { Notifications } from './useNotifications'

export function ClearAllNotificationsButton({ markNotificationsRead }: Pick<Notifications, 'markNotificationsRead'>) {
  const { t } = useTranslation()
  const [clear, { isRunning }] = useAction(() => markNotificationsRead())
  return (
    <Button variant="quiet" size="small" className="clear-button" icon={<CheckmarkIcon size={16} />} loading={isRunning} onClick={clear}>
      {t('common:global.verbs.clear_all', 'Clear all')}
    </Button>
  )
}
