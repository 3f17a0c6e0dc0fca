import { scrollBehavior } from 'qv-core/utilities/prefersReducedMotion'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import './NewsButton.css'

/** Shown over the feed when new posts have arrived since it was loaded. */
export function NewsButton({ count, show }: { count: number; show(): void }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.homePage' })
  if (count === 0) return null
  function press() {
    show()
    window.scrollTo({ top: 0, behavior: scrollBehavior() })
  }
  return (
    <div className="news-button">
      <Button size="small" onClick={press}>
        {t('waiting_news', { count, defaultValue_one: 'One new post', defaultValue: '{{count}} new posts' })}
      </Button>
    </div>
  )
}
