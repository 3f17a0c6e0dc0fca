import { useTranslation } from 'react-i18next'
import { focusNonInteractive } from '../../dsc/overlay/focusNonInteractive'
import './SkipLinks.css'

export const MENU_ID = 'icon-menu'

/** Lets keyboard users jump to the content or the icons without tabbing through the whole page. */
export function SkipLinks({ hasMenu }: { hasMenu: boolean }) {
  const { t } = useTranslation('common', { keyPrefix: 'skip_links' })
  return (
    <div className="skip-links">
      <button type="button" onClick={() => focusNonInteractive(document.querySelector('main'))}>
        {t('content', 'Skip to content')}
      </button>
      {hasMenu && (
        <button type="button" onClick={() => focusNonInteractive(document.getElementById(MENU_ID))}>
          {t('menu', 'Skip to menu')}
        </button>
      )}
    </div>
  )
}
