import { useTranslation } from 'react-i18next'
import { focusToRead } from '../../dsc/overlay/focusToRead'
import './SkipLinks.css'

export const MENU_ID = 'icon-menu'

/** For the keyboard, whose way to the icons would lead through the whole page. */
export function SkipLinks({ hasMenu }: { hasMenu: boolean }) {
  const { t } = useTranslation('common', { keyPrefix: 'skip_links' })
  return (
    <div className="skip-links">
      <button type="button" onClick={() => focusToRead(document.querySelector('main'))}>
        {t('content', 'To the content')}
      </button>
      {hasMenu && (
        <button type="button" onClick={() => focusToRead(document.getElementById(MENU_ID))}>
          {t('menu', 'To the menu')}
        </button>
      )}
    </div>
  )
}
