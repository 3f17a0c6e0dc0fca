import { useApolloClient } from '@apollo/client/react'
import { useGetLoggedInCustomerCardByIdQuery } from 'qv-core/graphql/user/generated/queries'
import { CardError, loadPaymentClient } from 'qv-core/services/payments/paymentClient'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { useModal } from '../../../dsc/overlay/useModal'
import { useAction } from '../../generic/useAction'
import { OWNERSHIP_QUERIES } from '../checkout/useFulfilment'
import { ShopFrame } from '../ShopFrame'
import { CardPreview } from './CardPreview'

/** Pays an overdue month with the given card. */
export function RenewalConfirmation({ clientSecret, cardId }: { clientSecret: string; cardId: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { closeModal } = useModal()
  const client = useApolloClient()
  const card = useGetLoggedInCustomerCardByIdQuery({ variables: { cardId } }).data?.getLoggedInCustomerCardById
  const [error, setError] = useState<string>()

  const [pay, { isRunning }] = useAction(async () => {
    setError(undefined)
    try {
      await (await loadPaymentClient()).payWithSavedCard(clientSecret, cardId)
    } catch (error) {
      if (!(error instanceof CardError)) throw error
      return setError(error.message)
    }
    // The payment has succeeded, even if refetching fails.
    await client.refetchQueries({ include: ['GetUserOrdersForGroup', ...OWNERSHIP_QUERIES] }).catch(() => undefined)
    closeModal()
  })

  return (
    <ShopFrame
      title={t('renew_membership', 'Renew membership')}
      footer={
        <>
          <Button variant="secondary" disabled={isRunning} onClick={closeModal}>
            {t('cancel', 'Cancel')}
          </Button>
          <Button loading={isRunning} onClick={pay}>
            {isRunning ? t('loading', 'Loading...') : t('ok', 'Ok')}
          </Button>
        </>
      }
    >
      {card && <CardPreview card={card} isLarge />}
      {error && (
        <p role="alert" className="shop-error">
          {error}
        </p>
      )}
      <p>{t('default_charged', 'Your default payment method will be charged.')}</p>
    </ShopFrame>
  )
}
