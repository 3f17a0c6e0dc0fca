import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { ShopFrame } from '../ShopFrame'
import { type CouponEntry, findCouponFaults } from './productEntry'

interface CouponFormProps {
  coupon?: CouponEntry
  onSave(coupon: CouponEntry): void
  onCancel(): void
}

export function CouponForm({ coupon, onSave, onCancel }: CouponFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const [entry, setEntry] = useState<CouponEntry>(coupon ?? {})
  const [isChecked, setChecked] = useState(false)

  const found = findCouponFaults(entry)
  const faults = isChecked ? found : {}
  function save() {
    setChecked(true)
    if (Object.keys(found).length === 0) onSave(entry)
  }
  return (
    <form
      noValidate
      onSubmit={(event) => {
        event.preventDefault()
        save()
      }}
    >
      <ShopFrame
        title={coupon ? t('discount_code', 'Discount Code') : t('new_discount_code', 'New Discount Code')}
        footer={
          <>
            <Button variant="secondary" onClick={onCancel}>
              {t('go_back', 'Go Back')}
            </Button>
            <Button type="submit">{coupon ? t('apply_changes', 'Done') : t('add', 'Add')}</Button>
          </>
        }
      >
        <div>
          <FilledTextField
            label={t('coupon_name', 'Name')}
            required
            value={entry.name ?? ''}
            onChange={(name) => setEntry({ ...entry, name })}
            error={Boolean(faults.name)}
            helperText={faults.name}
          />
          <FilledTextField
            label={t('code', 'Code')}
            required
            value={entry.code ?? ''}
            onChange={(code) => setEntry({ ...entry, code: code.trim().toUpperCase() })}
            error={Boolean(faults.code)}
            helperText={faults.code}
          />
          <FilledTextField
            type="number"
            label={t('discount', 'Discount in %')}
            required
            defaultValue={entry.percentage ? String(Math.round(entry.percentage * 1000) / 10) : ''}
            onChange={(percent) => setEntry({ ...entry, percentage: Number(percent) / 100 })}
            error={Boolean(faults.percentage)}
            helperText={faults.percentage}
          />
        </div>
      </ShopFrame>
    </form>
  )
}
