import { useApolloClient } from '@apollo/client/react'
import { ValidateCoupon } from 'qv-core/graphql/user/generated/queries'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useAction } from '../../generic/useAction'
import type { AppliedCode } from './purchase'

interface DiscountCodeOptions {
  productId: string
  /** Applied automatically if it is valid. */
  suggested?: string
  applied?: AppliedCode
  setApplied(applied: AppliedCode | undefined): void
}

/** A discount code. It only affects the price once the server has accepted it. */
export function useDiscountCode({ productId, suggested = '', applied, setApplied }: DiscountCodeOptions) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const client = useApolloClient()
  const [code, setCode] = useState(applied?.code ?? suggested)
  const [error, setError] = useState<string | null>()
  const lastCheck = useRef<Promise<AppliedCode | undefined>>(undefined)

  async function check() {
    const variables = { input: { couponCode: code, productId } }
    const { data } = await client.query({ query: ValidateCoupon, variables, fetchPolicy: 'network-only' })
    const { valid, coupon, message } = data?.validateCoupon ?? {}
    const accepted = valid ? { code, percentage: coupon?.percentage ?? 0 } : undefined
    setApplied(accepted)
    setError(accepted ? undefined : message)
    return accepted
  }
  const [apply, { isRunning }] = useAction(async () => {
    if (!code) return
    lastCheck.current = check()
    await lastCheck.current
  })
  const applySuggested = useEffectEvent(() => void (suggested && !applied && apply()))
  useEffect(() => applySuggested(), [])

  function change(newCode: string) {
    lastCheck.current = undefined
    setError(undefined)
    setCode(newCode)
  }
  return {
    code,
    error,
    isApplied: applied !== undefined,
    isChecking: isRunning,
    change,
    apply,
    remove() {
      change('')
      setApplied(undefined)
    },
    /** Waits for a running check and returns the accepted code. Returns `false` if the field contains a code that wasn't accepted. */
    async getAppliedCode(): Promise<AppliedCode | undefined | false> {
      const accepted = applied ?? (await lastCheck.current?.catch(() => undefined))
      if (accepted || !code) return accepted
      setError((reason) => reason ?? t('apply_first', 'Press “Apply” first, or clear the field.'))
      return false
    },
  }
}
