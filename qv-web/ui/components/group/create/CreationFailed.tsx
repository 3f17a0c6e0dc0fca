import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { useModal } from '../../../dsc/overlay/useModal'

/** Explains why a group wasn't created. The form behind it keeps its answers. */
export function CreationFailed({ reason }: { reason: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.generic.introContent.error.general' })
  const { closeModal } = useModal()
  return (
    <EmptyState type="error" declaration={t('uh_oh_something_went_wrong', 'Uh oh, something went wrong')} instruction={reason}>
      <Button onClick={closeModal}>{t('please_try_again', 'Please try again')}</Button>
    </EmptyState>
  )
}
