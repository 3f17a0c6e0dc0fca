import { once } from 'qv-core/utilities/once'
import { formatTimeAgo } from 'qv-core/utilities/timeAgo'
import { useSyncExternalStore } from 'react'
import { useTranslation } from 'react-i18next'

const listeners = new Set<() => void>()
let minute = 0

function strike() {
  minute += 1
  for (const listener of listeners) listener()
}

const startClock = once(() => {
  setInterval(strike, 60_000)
  document.addEventListener('visibilitychange', strike)
})

/** One clock for every age on the page. It also strikes when somebody comes back to the page. */
function onMinuteChange(listener: () => void) {
  startClock()
  listeners.add(listener)
  return () => listeners.delete(listener)
}

interface TimeAgoProps {
  date: string | number
  className?: string
  /** In a narrow list. */
  isShort?: boolean
  /** How an age is told where neither will do. */
  format?: (then: Date) => string
}

/** How long ago something was, and the exact time for whoever points at it: telling it for every card would hold up the page. */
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
