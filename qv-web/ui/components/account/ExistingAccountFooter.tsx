import { withQuery } from 'qv-core/config/urls'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { useAuthLink } from './useAuthLink'

interface ExistingAccountFooterProps {
  /** Of the group that the person wants to join: he does so after the login. */
  groupCode?: string | null
}

/** Leads people who have an account to the login, and from there on to what they came for. */
export function ExistingAccountFooter({ groupCode }: ExistingAccountFooterProps) {
  const { t } = useTranslation()
  const authLink = useAuthLink()
  return (
    <p className="account-footer">
      {t('common:imports.qvWeb.ui.pages.join.existing_account', 'Already have an account?')}{' '}
      <Link to={groupCode ? withQuery('/login', { returnTo: authLink(`/add-group/${groupCode}`) }) : authLink('/login')}>
        {t('common:global.form.login', 'Log in')}
      </Link>
    </p>
  )
}
