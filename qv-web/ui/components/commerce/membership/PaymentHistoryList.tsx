import { useListInvoicesForUserQuery } from 'qv-core/graphql/user/generated/queries'
import { formatDate } from 'qv-core/utilities/formatDate'
import { useTranslation } from 'react-i18next'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { Price } from '../Price'

export function PaymentHistoryList({ groupId }: { groupId: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { data, error, refetch } = useListInvoicesForUserQuery({ variables: { input: { groupId } } })
  if (!data) return error ? <LoadFailure error={error} retry={refetch} /> : <LoadingIndicator shape="rows" />
  const invoices = data.listInvoicesForUser?.results ?? []
  if (invoices.length === 0) return <EmptyState customClass="shop-empty" declaration={t('no_payments', 'No payments yet')} />
  return (
    <ul className="payment-history">
      {invoices.map(({ id, period_end, total, description, status }) => (
        <li key={id} className="shop-row">
          <span>{formatDate((period_end ?? 0) * 1000, 'MM/DD/YY')}</span>
          <Price amount={total ?? 0} />
          <p>{description}</p>
          {status !== 'paid' && <p className="shop-error">{t('not_paid', 'Not paid: no card could be charged.')}</p>}
        </li>
      ))}
    </ul>
  )
}
