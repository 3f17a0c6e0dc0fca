import { withQuery } from 'qv-core/config/addresses'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { useWayBack } from './useWayBack'

/** Leads people who have an account to the login, and from there on to `loginReturnTo`. */
export function ExistingAccountFooter({ loginReturnTo }: { loginReturnTo?: string }) {
  const { t } = useTranslation()
  const wayTo = useWayBack()
  return (
    <p className="account-footer">
      {t('common:imports.qvWeb.ui.pages.join.existing_account', 'Already have an account?')}{' '}
      <Link to={loginReturnTo ? withQuery('/login', { returnTo: loginReturnTo }) : wayTo('/login')}>
        {t('common:global.form.login', 'Log in')}
      </Link>
    </p>
  )
}
