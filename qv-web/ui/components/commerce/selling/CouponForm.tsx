import { useTranslation } from 'react-i18next'
import { EntryField } from './EntryField'
import { EntryForm } from './EntryForm'
import { type CouponState, findCouponFaults } from './productEntry'
import { useEntry } from './useEntry'

interface CouponFormProps {
  coupon?: CouponState
  onSave(coupon: CouponState): void
  onDelete?(): void
}

/** One discount of a ticket, in a modal over that of the ticket. */
export function CouponForm({ coupon, onSave, onDelete }: CouponFormProps) {
  const { t } = useTranslation()
  const { entry, change, faults, save } = useEntry(coupon ?? {}, findCouponFaults, onSave)
  return (
    <EntryForm
      title={coupon ? t('common:discount_code', 'Discount Code') : t('common:new_discount_code', 'New Discount Code')}
      cancel={t('common:go_back', 'Go Back')}
      onSubmit={save}
      onDelete={onDelete}
    >
      <fieldset>
        <EntryField label={t('common:name', 'Name')} value={entry.name ?? ''} onChange={(name) => change({ name })} fault={faults.name} />
        <EntryField
          label={t('common:code', 'CODE')}
          value={entry.code ?? ''}
          onChange={(code) => change({ code: code.trim().toUpperCase() })}
          fault={faults.code}
        />
        <EntryField
          type="number"
          label={t('common:discount', 'Discount')}
          placeholder="%"
          defaultValue={entry.percentage ? String(Math.round(entry.percentage * 1000) / 10) : ''}
          onChange={(percent) => change({ percentage: Number(percent) / 100 })}
          fault={faults.percentage}
        />
      </fieldset>
    </EntryForm>
  )
}
