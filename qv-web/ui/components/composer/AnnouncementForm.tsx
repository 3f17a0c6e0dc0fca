import { use } from 'react'
import { useTranslation } from 'react-i18next'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { SendAdminNotificationContainer } from '../card/edit/community/SendAdminNotificationContainer'
import { ComposerFrame } from './ComposerFrame'

interface AnnouncementFormProps {
  /** The address word of the card whose members are told. */
  cardUrl: string
  close(): void
}

/** Where an administrator writes to everybody. */
export default function AnnouncementForm({ cardUrl, close }: AnnouncementFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.generic.editScreen.sendAdminNotificationContainer' })
  const { showToast } = use(ToastContext)
  function finish() {
    showToast(t('sent', 'Sent.'), null, 6000)
    close()
  }
  return (
    <ComposerFrame title={t('send_announcement', 'Send an announcement')} close={close}>
      <div className="announcement">
        <SendAdminNotificationContainer cardUrl={cardUrl} onSent={finish} />
      </div>
    </ComposerFrame>
  )
}
