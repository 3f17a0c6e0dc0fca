import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { useWayBack } from '../account/useWayBack'
import './VisitorLinks.css'

interface VisitorLinksProps {
  showLogin?: boolean
  showSignup?: boolean
  className?: string
}

/** The ways in for somebody who isn't logged in; both lead back to the page. */
export function VisitorLinks({ showLogin, showSignup, className = '' }: VisitorLinksProps) {
  const { t } = useTranslation()
  const wayTo = useWayBack()
  return (
    <nav className={`visitor-links ${className}`.trimEnd()} aria-label={t('common:account', 'Account')}>
      {showLogin && <Link to={wayTo('/login')}>{t('common:global.form.login', 'Log in')}</Link>}
      {showSignup && <Link to={wayTo('/join')}>{t('common:global.form.sign_up', 'Sign up')}</Link>}
    </nav>
  )
}
