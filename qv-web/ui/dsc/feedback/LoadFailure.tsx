import { CombinedGraphQLErrors } from '@apollo/client'
import { useReconnection } from 'qv-core/client/reconnection'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../button/Button'
import './LoadFailure.css'

interface LoadFailureProps {
  error?: unknown
  /** Asks again. It happens by itself too, as soon as the network is back. */
  retry(): unknown
}

/** Stands where something could not be loaded: says what happened, and asks again. */
export function LoadFailure({ error, retry }: LoadFailureProps) {
  const { t } = useTranslation('common', { keyPrefix: 'load_failure' })
  const [isRetrying, setRetrying] = useState(false)

  async function tryAgain() {
    if (isRetrying) return
    setRetrying(true)
    // A failure shows this again.
    await Promise.resolve(retry()).catch(() => undefined)
    setRetrying(false)
  }
  const onOnline = useEffectEvent(tryAgain)
  useReconnection(tryAgain)
  useEffect(() => {
    const call = () => onOnline()
    window.addEventListener('online', call)
    return () => window.removeEventListener('online', call)
  }, [])

  const refusal = CombinedGraphQLErrors.is(error) ? error.errors[0]?.message : undefined
  const reason = navigator.onLine
    ? t('server', 'This could not be loaded.')
    : t('offline', 'You are offline. This appears when the connection is back.')
  return (
    <div role="alert" className="load-failure">
      <p>{refusal || reason}</p>
      <Button variant="secondary" size="small" loading={isRetrying} onClick={tryAgain}>
        {t('try_again', 'Try again')}
      </Button>
    </div>
  )
}
