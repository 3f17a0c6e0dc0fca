import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { CloseIcon } from '../../../dsc/icons'
import { TextField } from '../../../dsc/input/TextField'
import { useCapitals } from '../../../dsc/input/useCapitals'
import type { useDiscountCode } from './useDiscountCode'

export function DiscountCode({ code, error, isApplied, isChecking, change, apply, remove }: ReturnType<typeof useDiscountCode>) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  return (
    <TextField
      placeholder={t('discount_code', 'Discount Code')}
      autoComplete="off"
      maxLength={15}
      {...useCapitals(code, change)}
      disabled={isApplied}
      readOnly={isChecking}
      error={error}
      onKeyDown={(event) => {
        if (event.key !== 'Enter') return
        event.preventDefault()
        apply()
      }}
      button={
        isApplied ? (
          <IconButton label={t('remove_code', 'Remove the code')} onClick={remove}>
            <CloseIcon />
          </IconButton>
        ) : (
          <Button variant="secondary" loading={isChecking} onClick={apply}>
            {t('apply', 'Apply')}
          </Button>
        )
      }
    />
  )
}
