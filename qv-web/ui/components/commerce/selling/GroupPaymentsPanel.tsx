import { useGetEventGroupQuery } from 'qv-core/graphql/user/generated/queries'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import '../../../dsc/style/tabStrip.css'
import { FormDraft, useIsDraftRestored } from '../../editing/FormDraft'
import { isMerchantReady } from '../../event/sellsTickets'
import { isEventGroup } from '../../group/group'
import { ShopFrame } from '../ShopFrame'
import { MerchantAccount } from './MerchantAccount'
import { ProductEditor } from './ProductEditor'
import type { SellingGroup } from './sellingGroup'
import { useProducts } from './useProducts'

/** A group's products and its merchant account. */
export default function GroupPaymentsPanel({ groupId }: { groupId: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  // Edit the latest data, not what is in the cache.
  const { data, error, refetch } = useGetEventGroupQuery({ variables: { _id: groupId }, fetchPolicy: 'network-only' })
  const group = data?.groupById
  return (
    <ShopFrame title={t('selling', 'Sales')}>
      <FormDraft type="products" draftKey={groupId}>
        {group ? <Panel group={group} /> : error ? <LoadFailure error={error} retry={refetch} /> : <LoadingIndicator shape="rows" />}
      </FormDraft>
    </ShopFrame>
  )
}

function Panel({ group }: { group: SellingGroup }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.stripe' })
  const products = useProducts(group)
  const isRestored = useIsDraftRestored()
  const [tab, setTab] = useState<'products' | 'merchant'>(() => (isRestored || isMerchantReady(group) ? 'products' : 'merchant'))
  const productEditor = <ProductEditor {...products} group={group} activateMerchantAccount={() => setTab('merchant')} />
  const closedBecause = group.paymentSettings?.closedBecause
  if (closedBecause && !group.products?.length) return <p>{closedBecause}</p>
  if (closedBecause) {
    return (
      <>
        <p>{closedBecause}</p>
        <p>{t('delete_products', 'As long as something is listed here, nobody can join. Delete it to let people in for free.')}</p>
        {productEditor}
      </>
    )
  }
  return (
    <>
      <div className="tab-strip">
        <button type="button" aria-pressed={tab === 'products'} onClick={() => setTab('products')}>
          {isEventGroup(group) ? t('tickets', 'Tickets') : t('subscriptions', 'Subscriptions')}
        </button>
        <button type="button" aria-pressed={tab === 'merchant'} onClick={() => setTab('merchant')}>
          {t('merchant', 'Merchant')}
        </button>
      </div>
      {tab === 'products' ? productEditor : <MerchantAccount group={group} saveProducts={products.save} />}
    </>
  )
}
