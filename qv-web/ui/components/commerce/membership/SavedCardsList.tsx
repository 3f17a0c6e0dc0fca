import { useCurrentUser } from 'qv-core/client/currentUser'
import {
  useAddCardToCustomerAccountMutation,
  useDeleteCustomerCardSourceMutation,
  useSetCustomerCardSourceAsDefaultMutation,
} from 'qv-core/graphql/user/generated/mutations'
import { useGetLoggedInCustomerCardsQuery } from 'qv-core/graphql/user/generated/queries'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { TrashIcon } from '../../../dsc/icons'
import { useAction } from '../../generic/useAction'
import { CardPaymentForm } from '../CardPaymentForm'
import { ShopToggle } from '../ShopToggle'
import { CardPreview } from './CardPreview'

// Deleting a card can make another one the default.
const refetchQueries = ['GetLoggedInCustomerCards', 'CurrentUserSimple']

interface SavedCardsListProps {
  /** Set while an invoice is overdue. Called with the default card once the user has added a card, probably to pay the invoice. */
  payOverdueInvoice?(cardId: string): Promise<void>
}

/** The user's saved payment cards. */
export function SavedCardsList({ payOverdueInvoice }: SavedCardsListProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { currentUser } = useCurrentUser()
  const { data, error, refetch } = useGetLoggedInCustomerCardsQuery()
  const [isAdding, setAdding] = useState(false)
  const [setDefault] = useSetCustomerCardSourceAsDefaultMutation({ refetchQueries, awaitRefetchQueries: true })
  const [remove] = useDeleteCustomerCardSourceMutation({ refetchQueries, awaitRefetchQueries: true })
  const [makeDefault] = useAction((cardId: string) => setDefault({ variables: { cardId } }), {
    confirm: t('ask_default', 'Are you sure want to set this card as your default?'),
  })
  const [deleteCard] = useAction((cardId: string) => remove({ variables: { cardId } }), {
    confirm: t('ask_delete_card', 'Are you sure want to delete this card?'),
  })

  if (isAdding) return <AddPaymentCardForm close={() => setAdding(false)} payOverdueInvoice={payOverdueInvoice} />
  if (!data) return error ? <LoadFailure error={error} retry={refetch} /> : <LoadingIndicator shape="rows" />
  const cards = data.getLoggedInCustomerCards?.results ?? []
  return (
    <>
      {cards.length === 0 && (
        <EmptyState type="nocontent" customClass="shop-empty" declaration={t('no_cards', 'No saved payment methods Found.')} />
      )}
      {cards.map((card) => {
        const isDefault = card.id === currentUser?.paymentSettings?.stripeCustomer?.default_source
        return (
          <CardPreview key={card.id} card={card} note={isDefault ? t('used_as_default', 'Used as default') : undefined}>
            {!isDefault && (
              <Button variant="quiet" size="small" onClick={() => makeDefault(card.id ?? '')}>
                {t('use_as_default', 'Use as Default')}
              </Button>
            )}
            <IconButton label={t('delete_card', 'Delete Card')} onClick={() => deleteCard(card.id ?? '')}>
              <TrashIcon />
            </IconButton>
          </CardPreview>
        )
      })}
      <footer>
        <Button onClick={() => setAdding(true)}>{t('add_payment_method', 'Add Payment Method')}</Button>
      </footer>
    </>
  )
}

function AddPaymentCardForm({ close, payOverdueInvoice }: SavedCardsListProps & { close(): void }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const [addCard] = useAddCardToCustomerAccountMutation({ refetchQueries, awaitRefetchQueries: true })
  const [setAsDefault, setSetAsDefault] = useState(payOverdueInvoice !== undefined)
  return (
    <CardPaymentForm
      action={t('save_card', 'Save Card')}
      runningLabel={t('saving_card', 'Saving Card...')}
      back={{ label: t('cancel', 'Cancel'), onClick: close }}
      submit={async (card) => {
        const { data } = await addCard({ variables: { token: await card.createToken(), setAsDefault } })
        close()
        const cardId = data?.createPaymentCardForLoggedInUser?.paymentSettings?.stripeCustomer?.default_source
        if (cardId) await payOverdueInvoice?.(cardId)
      }}
    >
      <ShopToggle label={t('save_as_default', 'Set as Default')} value={setAsDefault} onChange={setSetAsDefault} />
    </CardPaymentForm>
  )
}
