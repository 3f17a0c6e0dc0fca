import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { CloseIcon, PencilIcon, PlusIcon } from '../../../dsc/icons'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { useModal } from '../../../dsc/overlay/useModal'
import { CouponForm } from './CouponForm'
import { EntryField } from './EntryField'
import { EntryForm } from './EntryForm'
import { PriceField } from './PriceField'
import { findProductFaults, type TicketProductState } from './productEntry'
import { useEntry } from './useEntry'

interface ProductFormProps {
  title: string
  product?: TicketProductState
  /** Events give discounts. */
  hasCoupons: boolean
  onSave(product: TicketProductState): void
}

/** One thing that a group sells, in a modal of its own. */
export function TicketForm({ title, product, hasCoupons, onSave }: ProductFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { newModal } = useModal()
  const { entry, change, faults, save } = useEntry(product ?? {}, findProductFaults, onSave)
  const coupons = entry.coupons ?? []

  const editCoupon = (index: number) =>
    newModal(<CouponForm coupon={coupons[index]} onSave={(coupon) => change({ coupons: coupons.toSpliced(index, 1, coupon) })} />, {
      hideButton: true,
    })
  return (
    <EntryForm title={title} isKnown={product !== undefined} cancel={t('cancel', 'Cancel')} onSubmit={save}>
      <fieldset>
        <EntryField label={t('product_name', 'Name')} value={entry.name ?? ''} onChange={(name) => change({ name })} fault={faults.name} />
        <FilledTextField
          label={t('description', 'Description')}
          multiline
          value={entry.description ?? ''}
          onChange={(description) => change({ description })}
        />
        <PriceField label={t('price', 'Price in $')} value={entry.price} onChange={(price) => change({ price })} fault={faults.price} />
      </fieldset>
      {hasCoupons && (
        <section className="coupons">
          <h3>{t('discount_codes', 'Discount Codes')}</h3>
          {coupons.map((coupon, index) => (
            <div key={coupon.code} className="shop-row">
              <span>
                {coupon.name} {Math.round((coupon.percentage ?? 0) * 1000) / 10}% off · {coupon.code}
              </span>
              <span>
                <IconButton label={t('edit', 'Edit')} onClick={() => editCoupon(index)}>
                  <PencilIcon />
                </IconButton>
                <IconButton label={t('remove', 'Remove')} onClick={() => change({ coupons: coupons.toSpliced(index, 1) })}>
                  <CloseIcon />
                </IconButton>
              </span>
            </div>
          ))}
          <Button variant="secondary" size="small" icon={<PlusIcon size={18} />} onClick={() => editCoupon(coupons.length)}>
            {t('add_new_discount_code', 'Add New Discount Code')}
          </Button>
        </section>
      )}
    </EntryForm>
  )
}
