import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { useAuthLink } from '../account/useAuthLink'
import './VisitorLinks.css'

interface VisitorLinksProps {
  showLogin?: boolean
  showSignup?: boolean
  className?: string
}

/** Links to log in or sign up. Afterwards, the visitor returns to this page. */
export function VisitorLinks({ showLogin, showSignup, className = '' }: VisitorLinksProps) {
  const { t } = useTranslation()
  const authLink = useAuthLink()
  return (
    <nav className={`visitor-links ${className}`.trimEnd()} aria-label={t('common:account', 'Account')}>
      {showLogin && <Link to={authLink('/login')}>{t('common:global.form.login', 'Log in')}</Link>}
      {showSignup && <Link to={authLink('/join')}>{t('common:global.form.sign_up', 'Sign up')}</Link>}
    </nav>
  )
}
