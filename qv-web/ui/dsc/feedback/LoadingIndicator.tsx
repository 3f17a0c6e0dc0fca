import { useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { LottieAnimation } from '../animation/LottieAnimation'
import './LoadingIndicator.css'
import { LOADING_PICTURES } from './loadingPictures'
import { SkeletonList } from './SkeletonList'

const SIZES = {
  'x-small': { width: 35, minHeight: 26 },
  small: { width: 75, minHeight: 56 },
  normal: { width: 100, minHeight: 75 },
  large: { width: 200, minHeight: 150 },
  'x-large': { width: 250, minHeight: 187, marginTop: '10%' },
  fill: { width: '100%', minHeight: '100%' },
}

/** While the page itself starts, its shape stands there already and goes on without a gap. */
const isPageStarting = () => performance.now() < 10_000

const FILL = { width: '100%', height: '100%' }

interface LoadingIndicatorProps {
  /** What loads fast shows nothing. */
  delay?: number
  /** A change starts the delay again. */
  loading?: boolean
  type?: keyof typeof LOADING_PICTURES | 'skeleton'
  size?: keyof typeof SIZES
  repeat?: boolean
  topPadding?: boolean
  darkBackground?: boolean
  /** How many cards a skeleton has. */
  count?: number
}

export function LoadingIndicator({ delay = 500, loading = false, ...look }: LoadingIndicatorProps) {
  const [shown, setShown] = useState(() => look.type === 'skeleton' && isPageStarting())
  // biome-ignore lint/correctness/useExhaustiveDependencies: see `loading`
  useEffect(() => {
    const timer = setTimeout(() => setShown(true), delay)
    return () => clearTimeout(timer)
  }, [delay, loading])
  return shown && <Look {...look} />
}

function Look({ type = 'blob', size = 'normal', repeat, topPadding, darkBackground, count }: LoadingIndicatorProps) {
  const { t } = useTranslation()
  if (type === 'skeleton') return <SkeletonList count={count} />

  const label = t('common:imports.qvWeb.ui.components.generic.loading.loadingIndicator.images.alt', 'Loading')
  const picture = (
    <LottieAnimation lottieData={LOADING_PICTURES[type]} width="100%" height="100%" aspectRatio="xMidYMid meet" customStyle={FILL} />
  )
  return (
    <>
      {repeat ? (
        <div
          role="img"
          aria-label={label}
          className={`loading-indicator-column size-${size} ${topPadding ? 'qx-skeleton-loading-container' : ''}`.trimEnd()}
        >
          {[1, 2, 3, 4, 5].map((key) => (
            <div key={key} className="qx-skeleton-loading">
              {picture}
            </div>
          ))}
        </div>
      ) : (
        <div className="loading-indicator">
          <div role="img" aria-label={label} style={SIZES[size]}>
            {picture}
          </div>
        </div>
      )}
      {darkBackground && <div className="loader-background" />}
    </>
  )
}
