import { useEffect, useState } from 'react'
import { SkeletonList, type SkeletonProps } from './SkeletonList'

/** While the page itself starts, its shape stands there already and goes on without a gap. */
const isPageStarting = () => performance.now() < 10_000

interface LoadingIndicatorProps extends SkeletonProps {
  /** What loads fast shows nothing. */
  delay?: number
}

/** How all waiting looks: the shape of what comes. */
export function LoadingIndicator({ delay = 500, ...skeleton }: LoadingIndicatorProps) {
  const [isShown, setIsShown] = useState(() => skeleton.shape === undefined && isPageStarting())
  useEffect(() => {
    const timer = setTimeout(() => setIsShown(true), delay)
    return () => clearTimeout(timer)
  }, [delay])
  return isShown && <SkeletonList {...skeleton} />
}
