import type { CSSProperties, ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { TELESCOPE_ANIMATION } from '../animation/drawings'
import { LottieAnimation } from '../animation/LottieAnimation'
import './SearchLoader.css'

interface SearchLoaderProps {
  loading?: boolean
  emptyResults?: boolean
  emptyState?: boolean
  areResults?: boolean
  customStyle?: CSSProperties
  size?: number
  prompt?: string
  customEmptyState?: ReactNode
}

/** Shown while a search has nothing to list. */
export function SearchLoader(props: SearchLoaderProps) {
  const { loading, emptyResults, emptyState, areResults, customEmptyState, customStyle } = props
  const { t } = useTranslation()
  const size = props.size ?? (window.innerWidth > 479 ? 300 : 200)

  function statusText() {
    if (emptyState) return props.prompt ?? t('common:imports.qvWeb.ui.components.search.SearchLoader.prompt', 'What are you looking for?')
    if (emptyResults) return t('common:imports.qvWeb.ui.components.search.SearchLoader.no_results', 'Nothing found')
    return loading && t('common:imports.qvWeb.ui.components.search.SearchLoader.searching', 'Searching...')
  }

  return (
    <div className={`search-animation ${areResults ? 'fadeout displaynone' : 'fadein'}`} style={customStyle} role="status">
      {emptyState && customEmptyState ? (
        customEmptyState
      ) : (
        <>
          <LottieAnimation
            lottieData={TELESCOPE_ANIMATION}
            width={size}
            height={size}
            customStyle={customStyle ?? { opacity: 1 }}
            loop={Boolean(loading)}
          />
          <h3>{statusText()}</h3>
        </>
      )}
    </div>
  )
}
