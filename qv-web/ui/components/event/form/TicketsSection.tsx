import { useTranslation } from 'react-i18next'
import { ProductList } from '../../commerce/screens'
import type { TicketProductState } from '../../commerce/selling/productEntry'

interface TicketsSectionProps {
  products: TicketProductState[]
  change(products: TicketProductState[]): void
}

export function TicketsSection({ products, change }: TicketsSectionProps) {
  const { t } = useTranslation()
  return (
    <>
      <h3>{t('common:tickets_&_pricing_(optional)', 'Tickets & Pricing (Optional)')}</h3>
      <p className="event-form-note">
        {t(
          'common:eventGroupForm.tickets_description',
          "Create Tickets for your event. Before you can accept payments for your tickets, you need to setup a merchant account. Create the tickets now and later after the event is created, you will be able to setup a merchant account with Stripe by clicking on the 'Edit Tickets' button.",
        )}
      </p>
      <ProductList value={products} onChange={change} isEvent />
    </>
  )
}
