import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { PencilIcon, PlusIcon, TicketIcon, TrashIcon } from '../../../dsc/icons'
import { useModal } from '../../../dsc/overlay/useModal'
import { Price } from '../Price'
import type { TicketProductState } from './productEntry'
import { TicketForm } from './TicketForm'

export interface ProductListProps {
  value: TicketProductState[]
  onChange(products: TicketProductState[]): void
  /** Events sell any number of tickets, other groups one membership. */
  isEvent: boolean
}

/** What a group sells, to be added to and changed. Whoever shows it saves it. */
export default function ProductList({ value, onChange, isEvent }: ProductListProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { newModal } = useModal()
  const newTitle = isEvent ? t('new_ticket', 'New Ticket') : t('new_subscription', 'New Subscription')

  const edit = (index: number) =>
    newModal(
      <TicketForm
        title={value[index]?.name || newTitle}
        product={value[index]}
        hasCoupons={isEvent}
        onSave={(product) => onChange(value.toSpliced(index, 1, product))}
      />,
      { hideButton: true },
    )
  return (
    <>
      {value.map((product, index) => (
        <div key={product._id ?? index} className="saved-card">
          <TicketIcon />
          <div>
            <strong dir="auto">{product.name}</strong>
            <Price amount={product.price ?? 0} />
          </div>
          <IconButton label={t('edit', 'Edit')} onClick={() => edit(index)}>
            <PencilIcon />
          </IconButton>
          <IconButton label={t('delete', 'Delete')} onClick={() => onChange(value.toSpliced(index, 1))}>
            <TrashIcon />
          </IconButton>
        </div>
      ))}
      {(isEvent || value.length === 0) && (
        <Button variant="secondary" icon={<PlusIcon />} onClick={() => edit(value.length)}>
          {newTitle}
        </Button>
      )}
    </>
  )
}
