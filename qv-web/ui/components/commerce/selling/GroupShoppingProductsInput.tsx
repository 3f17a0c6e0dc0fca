import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { PlusIcon } from '../../../dsc/icons'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import '../commerce.css'
import type { FormInputProps } from '../../form/formSchema'
import { ShopToggle } from '../ShopToggle'
import { EntryField } from './EntryField'
import { PriceField } from './PriceField'
import type { TicketProductState } from './productEntry'

const NEW_TICKET: TicketProductState = { price: 100, type: 'GROUP_MEMBERSHIP' }

/** An untouched name (undefined) isn't reported as missing yet. */
function findTicketErrors({ name, price }: TicketProductState) {
  const cents = price || 0
  return {
    name: name === '' ? 'Name is required' : undefined,
    price: cents < 100 ? 'Price must be at least $1' : cents >= 99_999_900 ? 'Price must be less than $999,999' : undefined,
  }
}

/** The tickets required to join a group that is being created. */
export default function GroupShoppingProductsInput({ value, onChange }: FormInputProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.stripe' })
  const products = (value as TicketProductState[] | undefined) ?? []
  const add = () => onChange([...products, NEW_TICKET])
  return (
    <div className="ticket-products">
      <ShopToggle
        label={t('requires_payment', 'Require payment for entry')}
        value={products.length > 0}
        onChange={(isPaid) => (isPaid ? add() : onChange([]))}
      />
      {products.length > 0 && <h4>{t('edit_tickets', 'Edit Tickets')}</h4>}
      {products.length > 0 && <p>{t('note_activate_merchant_account', 'Note: Activate your merchant account to receive payments.')}</p>}
      {products.map((product, index) => {
        const change = (changes: TicketProductState) => onChange(products.with(index, { ...product, ...changes }))
        const errors = findTicketErrors(product)
        return (
          <fieldset key={product._id ?? index}>
            <EntryField
              label={t('ticket_name', 'Ticket Name')}
              placeholder={t('enter_ticket_name', 'Enter ticket name')}
              value={product.name ?? ''}
              onChange={(name) => change({ name })}
              error={errors.name}
            />
            <FilledTextField
              label={t('ticket_description', 'Ticket description')}
              placeholder={t('enter_ticket_description', 'Enter ticket description')}
              multiline
              maxLength={200}
              value={product.description ?? ''}
              onChange={(description) => change({ description })}
            />
            <PriceField
              label={t('ticket_price', 'Ticket Price')}
              placeholder={t('enter_ticket_price', 'Enter ticket price')}
              value={product.price}
              onChange={(price) => change({ price })}
              error={errors.price}
            />
            {products.length > 1 && (
              <Button variant="quiet" size="small" onClick={() => onChange(products.toSpliced(index, 1))}>
                {t('global.verbs.delete', 'Delete')}
              </Button>
            )}
          </fieldset>
        )
      })}
      {products.length > 0 && (
        <Button variant="secondary" icon={<PlusIcon />} onClick={add}>
          {t('add_ticket', 'Add Ticket')}
        </Button>
      )}
    </div>
  )
}
