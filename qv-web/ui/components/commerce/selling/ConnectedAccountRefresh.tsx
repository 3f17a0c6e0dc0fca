import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { useModal } from '../../../dsc/overlay/useModal'
import { ShopFrame } from '../ShopFrame'

export default function ConnectedAccountRefresh() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.stripe' })
  const { closeAllModals } = useModal()
  return (
    <ShopFrame title={t('merchant', 'Merchant')}>
      <EmptyState
        type="error"
        customClass="shop-empty"
        declaration="Eek!"
        instruction={t('refresh_error', 'There must have been an error')}
      >
        <Button onClick={closeAllModals}>{t('close', 'Close')}</Button>
      </EmptyState>
    </ShopFrame>
  )
}
