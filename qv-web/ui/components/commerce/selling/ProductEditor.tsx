import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { useModal } from '../../../dsc/overlay/useModal'
import { isMerchantReady } from '../../event/sellsTickets'
import { useAction } from '../../generic/useAction'
import { isEventGroup } from '../../group/group'
import ProductList from './ProductList'
import type { SellingGroup } from './sellingGroup'
import type { Products } from './useProducts'

interface ProductEditorProps extends Products {
  group: SellingGroup
  activateMerchantAccount(): void
}

/** Edits a group's products and saves them together. */
export function ProductEditor({ group, products, setProducts, save, activateMerchantAccount }: ProductEditorProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { closeModal } = useModal()
  const [saveAndClose, { isRunning }] = useAction(() => save().then(closeModal))
  const isEvent = isEventGroup(group)
  const isReady = isMerchantReady(group)
  // Tickets can be prepared before the merchant account is ready, subscriptions can't.
  const needsMerchantAccount = !isEvent && !isReady
  // A subscription that nobody can buy keeps everybody out, so it can always be deleted.
  const isDeleting = products.length < (group.products?.length ?? 0)
  const productsLabel = isEvent ? t('tickets', 'Tickets') : t('subscriptions', 'Subscriptions')
  const [saveLabel, savingLabel] = group.products?.length
    ? [t('update', 'Update'), t('updating', 'Updating...')]
    : [t('create', 'Create'), t('creating', 'Creating...')]
  return (
    <>
      <h3>
        {productsLabel} {t('and_pricing', '& Pricing')}
      </h3>
      {isReady && <p className="shop-notice">{t('required_fields', 'Required Fields *')}</p>}
      {needsMerchantAccount && !group.paymentSettings?.closedBecause && (
        <>
          <strong>{t('activate_first', 'Note: Please activate your merchant account in order to enable subscriptions.')}</strong>
          <Button onClick={activateMerchantAccount}>{t('activate_merchant_account', 'Activate Merchant Account')}</Button>
        </>
      )}
      <ProductList value={products} onChange={setProducts} isEvent={isEvent} hasCoupons={isEvent} isAddingDisabled={needsMerchantAccount} />
      <footer>
        <Button loading={isRunning} disabled={needsMerchantAccount && !isDeleting} onClick={saveAndClose}>
          {isRunning ? savingLabel : `${saveLabel} ${productsLabel}`}
        </Button>
      </footer>
    </>
  )
}
