import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { CloseIcon, PencilIcon, PlusIcon } from '../../../dsc/icons'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { useModal } from '../../../dsc/overlay/useModal'
import { type EntryDraft, useListEntryEditor } from '../../editing/useEntryDraft'
import { CouponForm } from './CouponForm'
import { EntryField } from './EntryField'
import { EntryForm } from './EntryForm'
import { PriceField } from './PriceField'
import { type CouponState, findProductErrors, type TicketProductState } from './productEntry'
import { useEntryForm } from './useEntryForm'

interface TicketFormProps {
  title: string
  nameLabel: string
  draft: EntryDraft<TicketProductState>
  hasCoupons: boolean
  /** A subscription that is paid monthly. */
  isMonthly?: boolean
  onSave(product: TicketProductState): void
  onDelete?(): void
}

/** Edits a product in a modal. */
export function TicketForm({ title, nameLabel, draft, hasCoupons, isMonthly, onSave, onDelete }: TicketFormProps) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const { entry, change, errors, save } = useEntryForm(draft, findProductErrors, onSave)
  const coupons = entry.coupons ?? []

  const replaceCoupon = (index: number, ...coupon: typeof coupons) => change({ coupons: coupons.toSpliced(index, 1, ...coupon) })
  const editCoupon = useListEntryEditor<CouponState>('coupon', (draft, index) =>
    newModal(
      <CouponForm
        draft={draft}
        onSave={(coupon) => replaceCoupon(index, coupon)}
        onDelete={coupons[index] && (() => replaceCoupon(index))}
      />,
      { hideButton: true },
    ),
  )
  return (
    <EntryForm title={title} cancel={t('common:cancel', 'Cancel')} onSubmit={save} onDelete={onDelete}>
      <fieldset>
        <EntryField label={nameLabel} value={entry.name ?? ''} onChange={(name) => change({ name })} error={errors.name} />
        <FilledTextField
          label={t('common:description', 'Description')}
          multiline
          rows={6}
          value={entry.description ?? ''}
          onChange={(description) => change({ description })}
        />
        <PriceField
          label={t('common:price', 'Price')}
          hint={isMonthly ? t('common:price_per_month', 'New members pay this every month. Earlier ones keep their price.') : undefined}
          value={entry.price}
          onChange={(price) => change({ price })}
          error={errors.price}
        />
      </fieldset>
      {hasCoupons && (
        <section className="coupons">
          <h3>{t('common:discount_codes', 'Discount Codes')}</h3>
          {coupons.map((coupon, index) => (
            <div key={coupon.code} className="shop-row">
              <span>
                {coupon.name} {Math.round((coupon.percentage ?? 0) * 1000) / 10}% off · {coupon.code}
              </span>
              <span>
                <IconButton label={t('common:edit', 'Edit')} onClick={() => editCoupon(coupon, index)}>
                  <PencilIcon />
                </IconButton>
                <IconButton label={t('common:remove', 'Remove')} onClick={() => replaceCoupon(index)}>
                  <CloseIcon />
                </IconButton>
              </span>
            </div>
          ))}
          <Button variant="secondary" size="small" icon={<PlusIcon size={18} />} onClick={() => editCoupon({}, coupons.length)}>
            {t('common:add_new_discount_code', 'Add New Discount Code')}
          </Button>
        </section>
      )}
    </EntryForm>
  )
}
