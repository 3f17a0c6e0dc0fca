import { toLatinDigits } from 'qv-core/utilities/numbers'
import { useTranslation } from 'react-i18next'
import { useCapitals } from '../../../dsc/input/useCapitals'
import type { EntryDraft } from '../../editing/useEntryDraft'
import { EntryField } from './EntryField'
import { EntryForm } from './EntryForm'
import { type CouponState, findCouponErrors } from './productEntry'
import { useEntryForm } from './useEntryForm'

interface CouponFormProps {
  draft: EntryDraft<CouponState>
  onSave(coupon: CouponState): void
  /** Only for a coupon that is already in the list. */
  onDelete?(): void
}

/** Edits a discount of a ticket, in a modal above the ticket's. */
export function CouponForm({ draft, onSave, onDelete }: CouponFormProps) {
  const { t } = useTranslation()
  const { entry, change, errors, save } = useEntryForm(draft, findCouponErrors, onSave)
  return (
    <EntryForm
      title={onDelete ? t('common:discount_code', 'Discount Code') : t('common:new_discount_code', 'New Discount Code')}
      cancel={t('common:go_back', 'Go Back')}
      onSubmit={save}
      onDelete={onDelete}
    >
      <fieldset>
        <EntryField label={t('common:name', 'Name')} value={entry.name ?? ''} onChange={(name) => change({ name })} error={errors.name} />
        <EntryField label={t('common:code', 'CODE')} {...useCapitals(entry.code ?? '', (code) => change({ code }))} error={errors.code} />
        <EntryField
          inputMode="decimal"
          label={t('common:discount', 'Discount')}
          placeholder="%"
          defaultValue={entry.percentage ? String(Math.round(entry.percentage * 1000) / 10) : ''}
          onChange={(percent) => change({ percentage: Number.parseFloat(toLatinDigits(percent).replace(',', '.')) / 100 })}
          error={errors.percentage}
        />
      </fieldset>
    </EntryForm>
  )
}
