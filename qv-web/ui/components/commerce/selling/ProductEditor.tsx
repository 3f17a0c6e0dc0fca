import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { useModal } from '../../../dsc/overlay/useModal'
import { isMerchantReady } from '../../event/sellsTickets'
import { useChange } from '../../generic/useChange'
import { isEventGroup } from '../../group/group'
import ProductList from './ProductList'
import type { SellingGroup } from './sellingGroup'
import type { Products } from './useProducts'

interface ProductEditorProps extends Products {
  group: SellingGroup
  activateMerchantAccount(): void
}

/** Saves all that a group sells at once. */
export function ProductEditor({ group, products, setProducts, save, activateMerchantAccount }: ProductEditorProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { closeModal } = useModal()
  const isEvent = isEventGroup(group)
  const [saveAndClose, { isRunning }] = useChange(() => save().then(closeModal))

  // Tickets can be written before money can arrive.
  if (!isEvent && !isMerchantReady(group)) {
    return (
      <>
        <p>{t('activate_first', 'Note: Please activate your merchant account in order to enable subscriptions.')}</p>
        <Button onClick={activateMerchantAccount}>{t('activate_merchant_account', 'Activate Merchant Account')}</Button>
      </>
    )
  }
  return (
    <>
      <ProductList value={products} onChange={setProducts} isEvent={isEvent} />
      <footer>
        <Button loading={isRunning} onClick={saveAndClose}>
          {isEvent ? t('update_tickets', 'Update Tickets') : t('update_subscriptions', 'Update Subscriptions')}
        </Button>
      </footer>
    </>
  )
}
