import { useConnectionLoss } from 'qv-core/client/reconnection'
import { useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import './ConnectionNotice.css'

/** How long the connection has to be lost before the notice appears, in ms. */
const SHOW_DELAY = 2000

/** Tells the user on every page that the connection is lost, and why. */
export function ConnectionNotice() {
  const { t } = useTranslation('common', { keyPrefix: 'connection_notice' })
  const loss = useConnectionLoss()
  const isLost = loss !== undefined
  const [isShown, setIsShown] = useState(false)
  useEffect(() => {
    if (!isLost) return setIsShown(false)
    const timer = setTimeout(() => setIsShown(true), SHOW_DELAY)
    return () => clearTimeout(timer)
  }, [isLost])
  return (
    <div role="status" className="connection-notice">
      {isLost && isShown && (
        <span>{loss === 'network' ? t('offline', 'You are offline') : t('no_answer', 'No connection. Trying again…')}</span>
      )}
    </div>
  )
}
