import { once } from 'qv-core/utilities/once'
import { formatTimeAgo } from 'qv-core/utilities/timeAgo'
import { useSyncExternalStore } from 'react'
import { useTranslation } from 'react-i18next'

const listeners = new Set<() => void>()
let minute = 0

function tick() {
  minute += 1
  for (const listener of listeners) listener()
}

const startClock = once(() => {
  setInterval(tick, 60_000)
  document.addEventListener('visibilitychange', tick)
})

/** One clock for all relative times on the page. It also ticks when the user returns to the page. */
function onMinuteChange(listener: () => void) {
  startClock()
  listeners.add(listener)
  return () => listeners.delete(listener)
}

interface TimeAgoProps {
  date: string | number
  className?: string
  /** For narrow lists. */
  isShort?: boolean
  /** A custom format for the relative time. */
  format?: (then: Date) => string
}

/** A relative time. The exact time appears on hover only, because formatting it for every card would be slow. */
export function TimeAgo({ date, className, isShort = false, format }: TimeAgoProps) {
  const { t } = useTranslation()
  useSyncExternalStore(onMinuteChange, () => minute)
  const then = new Date(date)
  return (
    <time
      className={className}
      dateTime={then.toISOString()}
      onPointerEnter={({ currentTarget }) => {
        currentTarget.title = then.toLocaleString()
      }}
    >
      {format?.(then) ??
        formatTimeAgo(then, t('common:imports.qvWeb.ui.components.generic.notifications.notification.now', 'Just now'), !isShort)}
    </time>
  )
}
