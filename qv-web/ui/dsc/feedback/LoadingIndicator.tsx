import { useEffect, useState } from 'react'
import { SkeletonList, type SkeletonProps } from './SkeletonList'

/**
 * While the application starts, the page already shows this skeleton. Show it without a delay, so that it doesn't disappear for a moment.
 */
const isPageStarting = () => performance.now() < 10_000

interface LoadingIndicatorProps extends SkeletonProps {
  /** How long to show nothing, in ms, so that fast loads don't flicker. */
  delay?: number
}

/** The default loading state: a skeleton of the expected content. */
export function LoadingIndicator({ delay = 500, ...skeleton }: LoadingIndicatorProps) {
  const [isShown, setIsShown] = useState(() => skeleton.shape === undefined && isPageStarting())
  useEffect(() => {
    const timer = setTimeout(() => setIsShown(true), delay)
    return () => clearTimeout(timer)
  }, [delay])
  return isShown && <SkeletonList {...skeleton} />
}
