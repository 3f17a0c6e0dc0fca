import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { PencilIcon, PlusIcon, TicketIcon, TrashIcon } from '../../../dsc/icons'
import { useModal } from '../../../dsc/overlay/useModal'
import { useListEntryEditor } from '../../editing/useEntryDraft'
import { Price } from '../Price'
import type { TicketProductState } from './productEntry'
import { TicketForm } from './TicketForm'

export interface ProductListProps {
  value: TicketProductState[]
  onChange(products: TicketProductState[]): void
  /** Events sell any number of tickets, other groups only one membership. */
  isEvent: boolean
  /** Whether discounts can be edited here. */
  hasCoupons?: boolean
  isAddingDisabled?: boolean
}

/** An editable list of products. The caller saves it. */
export default function ProductList({ value, onChange, isEvent, hasCoupons = false, isAddingDisabled }: ProductListProps) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const [newTitle, nameLabel] = isEvent
    ? [t('common:new_ticket', 'New Ticket'), t('common:ticket_name', 'Ticket Name')]
    : [t('common:new_subscription', 'New Subscription'), t('common:subscription_name', 'Subscription Name')]

  const remove = (index: number) => onChange(value.toSpliced(index, 1))
  const edit = useListEntryEditor<TicketProductState>('product', (draft, index) =>
    newModal(
      <TicketForm
        title={value[index]?.name || newTitle}
        nameLabel={nameLabel}
        draft={draft}
        hasCoupons={hasCoupons}
        isMonthly={!isEvent}
        onSave={(product) => onChange(value.toSpliced(index, 1, product))}
        onDelete={value[index] && (() => remove(index))}
      />,
      { hideButton: true },
    ),
  )
  return (
    <>
      {value.map((product, index) => (
        <div key={product._id ?? index} className="saved-card product-row">
          <TicketIcon />
          <div>
            <strong dir="auto">{product.name}</strong>
            <span>
              <Price amount={product.price ?? 0} /> {!isEvent && t('common:commerce.per_month', 'per Month')}
            </span>
          </div>
          <IconButton label={t('common:edit', 'Edit')} onClick={() => edit(product, index)}>
            <PencilIcon />
          </IconButton>
          <IconButton label={t('common:global.verbs.delete', 'Delete')} onClick={() => remove(index)}>
            <TrashIcon />
          </IconButton>
        </div>
      ))}
      {(isEvent || value.length === 0) && (
        <Button variant="secondary" icon={<PlusIcon />} disabled={isAddingDisabled} onClick={() => edit({}, value.length)}>
          {newTitle}
        </Button>
      )}
    </>
  )
}
