import { getQueryParam, withQuery } from 'qv-core/config/urls'
import { useTranslation } from 'react-i18next'
import { Link, useLocation } from 'react-router'
import { useAuthLink } from './useAuthLink'

interface ExistingAccountFooterProps {
  /** Code of the group that the person wants to join after logging in. */
  groupCode?: string | null
}

/** A link to the login for people who already have an account. After the login, they continue to the page they wanted to open. */
export function ExistingAccountFooter({ groupCode }: ExistingAccountFooterProps) {
  const { t } = useTranslation()
  const authLink = useAuthLink()
  const mode = getQueryParam('mode', useLocation().search)
  const returnTo = groupCode && authLink(`/add-group/${encodeURIComponent(groupCode)}`)
  return (
    <p className="account-footer">
      {t('common:imports.qvWeb.ui.pages.join.existing_account', 'Already have an account?')}{' '}
      <Link to={returnTo ? withQuery('/login', { mode, returnTo }) : authLink('/login', { mode })}>
        {t('common:global.form.login', 'Log in')}
      </Link>
    </p>
  )
}
