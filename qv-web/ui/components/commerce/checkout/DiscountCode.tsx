import { useApolloClient } from '@apollo/client/react'
import { ValidateCoupon } from 'qv-core/graphql/user/generated/queries'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { CloseIcon } from '../../../dsc/icons'
import { TextField } from '../../../dsc/input/TextField'
import { useAction } from '../../generic/useAction'
import type { AppliedCode } from './purchase'

interface DiscountCodeProps {
  productId: string
  code: string
  setCode(code: string): void
  /** The user tried to continue without applying the code. */
  isForgotten: boolean
  /** Applied automatically. */
  suggested?: string
  applied?: AppliedCode
  onChange(applied: AppliedCode | undefined): void
}

/** A discount code. It only affects the price once the server has accepted it. */
export function DiscountCode({ productId, code, setCode, isForgotten, suggested = '', applied, onChange }: DiscountCodeProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const client = useApolloClient()
  const [serverError, setServerError] = useState<string | null>()
  const error = serverError ?? (isForgotten && code && !applied ? t('apply_first', 'Press “Apply” first, or clear the field.') : undefined)

  const [apply, { isRunning }] = useAction(async () => {
    if (!code) return
    const variables = { input: { couponCode: code, productId } }
    const { data } = await client.query({ query: ValidateCoupon, variables, fetchPolicy: 'network-only' })
    const { valid, coupon, message } = data?.validateCoupon ?? {}
    if (valid) onChange({ code, percentage: coupon?.percentage ?? 0 })
    else setServerError(message)
  })

  const applySuggested = useEffectEvent(() => void (suggested && !applied && apply()))
  useEffect(() => applySuggested(), [])

  function remove() {
    setCode('')
    onChange(undefined)
  }
  return (
    <TextField
      placeholder={t('discount_code', 'Discount Code')}
      autoComplete="off"
      maxLength={15}
      value={code}
      disabled={applied !== undefined}
      error={error}
      onChange={(text) => {
        setServerError(undefined)
        setCode(text.toUpperCase())
      }}
      onKeyDown={(event) => {
        if (event.key !== 'Enter') return
        event.preventDefault()
        apply()
      }}
      button={
        applied ? (
          <IconButton label={t('remove_code', 'Remove the code')} onClick={remove}>
            <CloseIcon />
          </IconButton>
        ) : (
          <Button variant="secondary" loading={isRunning} onClick={apply}>
            {t('apply', 'Apply')}
          </Button>
        )
      }
    />
  )
}
