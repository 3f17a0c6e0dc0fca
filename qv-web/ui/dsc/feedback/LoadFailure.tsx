import { CombinedGraphQLErrors } from '@apollo/client'
import { useConnectionLoss, useReconnection } from 'qv-core/client/reconnection'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../button/Button'
import './LoadFailure.css'

interface LoadFailureProps {
  error?: unknown
  /** Replaces the server's error message. */
  message?: string
  /** Loads the content again. Also called when the network is back. */
  retry(): unknown
}

/** Replaces content that failed to load with an explanation and a button to retry. */
export function LoadFailure({ error, message, retry }: LoadFailureProps) {
  const { t } = useTranslation('common', { keyPrefix: 'load_failure' })
  const [isRetrying, setRetrying] = useState(false)

  async function tryAgain() {
    if (isRetrying) return
    setRetrying(true)
    try {
      await retry()
    } catch {
      // It failed again, so the message stays.
    }
    setRetrying(false)
  }
  const isOffline = useConnectionLoss() === 'network'
  useReconnection(tryAgain)
  const retryNow = useEffectEvent(tryAgain)
  useEffect(() => {
    const retryOnline = () => void retryNow()
    addEventListener('online', retryOnline)
    return () => removeEventListener('online', retryOnline)
  }, [])

  const reason = message ?? (CombinedGraphQLErrors.is(error) ? error.errors[0]?.message : undefined)
  return (
    <div role="alert" className="load-failure">
      <ColdCup />
      <strong>{isOffline ? t('offline', 'You are offline') : (reason ?? t('unreachable', 'This could not be loaded'))}</strong>
      {isOffline && <p>{t('offline_hint', 'It will load by itself when you are back online.')}</p>}
      <Button variant="secondary" size="small" loading={isRetrying} onClick={tryAgain}>
        {t('try_again', 'Try again')}
      </Button>
    </div>
  )
}

/** Inline, because no image file can be loaded without a network. */
const ColdCup = () => (
  <svg viewBox="0 0 96 72" width="96" height="72" aria-hidden="true">
    <ellipse cx="45" cy="64" rx="36" ry="5" opacity=".14" />
    <path d="M24 26h42v17a15 15 0 0 1-15 15H39a15 15 0 0 1-15-15z" opacity=".75" />
    <path d="M66 31h5a7.5 7.5 0 0 1 0 15h-6" fill="none" stroke="currentColor" strokeWidth="4" opacity=".75" />
    <ellipse cx="45" cy="26" rx="21" ry="4" />
  </svg>
)
