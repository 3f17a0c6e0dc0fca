import { useTranslation } from 'react-i18next'
import './MoreFollows.css'

/** Stands before the way to a list's next page. The browser's own menu prints at once what is there, and the paper says so. */
export function MoreFollows() {
  const { t } = useTranslation()
  return <p className="more-follows">{t('common:more_follows', 'More follows. Only what was open on the screen is printed.')}</p>
}
