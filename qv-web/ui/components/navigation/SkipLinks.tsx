import { useTranslation } from 'react-i18next'
import './SkipLinks.css'

export const MENU_ID = 'icon-menu'

function focus(element: HTMLElement | null) {
  if (!element) return
  element.tabIndex = -1
  element.focus()
}

/** For the keyboard, whose way to the icons would lead through the whole page. */
export function SkipLinks() {
  const { t } = useTranslation('common', { keyPrefix: 'skip_links' })
  return (
    <div className="skip-links">
      <button type="button" onClick={() => focus(document.querySelector('main'))}>
        {t('content', 'To the content')}
      </button>
      <button type="button" onClick={() => focus(document.getElementById(MENU_ID))}>
        {t('menu', 'To the menu')}
      </button>
    </div>
  )
}
