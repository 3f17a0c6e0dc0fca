import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

/** Login and sign-up for visitors, who return to this group afterwards. */
export function LoginSignupLinks({ groupId }: { groupId: string }) {
  const { t } = useTranslation()
  const query = `?mode=email&returnTo=/g/${groupId}`
  return (
    <p className="group-login-links">
      <Link to={`/login${query}`}>{t('common:global.form.login', 'Log in')}</Link>
      {' • '}
      <Link to={`/signup${query}`}>{t('common:global.form.signup', 'Sign up')}</Link>
    </p>
  )
}
