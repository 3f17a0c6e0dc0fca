import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { getRootRedirects } from 'qv-core/config/brandedConfig'
import { useGroupByIdQuery } from 'qv-core/graphql/user/generated/queries'
import { useTranslation } from 'react-i18next'
import { Navigate, useParams } from 'react-router'
import { useAuthLink } from '../../components/account/useAuthLink'
import { PrivateWall } from '../../components/generic/PrivateWall'
import GroupDashboardView from '../../components/group/dashboard/GroupDashboardView'
import { ButtonLink } from '../../dsc/button/Button'
import { LoaderBar } from '../../dsc/feedback/LoaderBar'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import './GroupPage.css'

export default function GroupPage() {
  const { t } = useTranslation()
  const { groupId = '' } = useParams()
  const { currentUser } = useCurrentUser()
  const authLink = useAuthLink()
  const { data, loading, error, refetch } = useGroupByIdQuery({
    variables: { _id: groupId },
  })
  const group = data?.groupById
  const { root_redirect_loggedin: start } = getRootRedirects()
  const settings = Object.entries(getRootRedirects()).filter(([, path]) => path === `/g/${groupId}`)
  const isMissingStart = data !== undefined && !group && settings.length > 0
  // The site's start group doesn't exist yet. The page explains this to super admins, and redirects everybody else.
  if (isMissingStart && !currentUser?.isUserSuperAdmin) return <Navigate replace to={currentUser ? '/home' : '/join'} />
  const missing = isMissingStart
    ? t('common:imports.qvWeb.ui.components.group.no_start', {
        defaultValue:
          "The start page of this site is a group that doesn't exist yet. You can set another one as {{settings}} in its configuration.",
        settings: settings.map(([name]) => `"${name}"`).join(', '),
      })
    : t('common:imports.qvWeb.ui.components.group.not_found', 'There is no such group, or only its members can see it.')
  return (
    <div className="group-dashboard-content-wrapper">
      <LoaderBar isLoading={loading} />
      {group && <GroupDashboardView group={group} baseUrl={`/g/${groupId}`} />}
      {loading && !group && (
        <>
          <div className="group-header-to-come" />
          <LoadingIndicator delay={0} />
        </>
      )}
      {!group && error && <LoadFailure error={error} retry={refetch} />}
      {data && !group && (
        <div className="missing-group">
          <PrivateWall text={missing}>
            {getSessionToken() === null ? (
              <ButtonLink to={authLink('/login')}>{t('common:global.form.login', 'Log in')}</ButtonLink>
            ) : (
              !isMissingStart && (
                <ButtonLink to={start}>{t('common:global.introContentErr.not_found.btn_title', 'Go to the start page')}</ButtonLink>
              )
            )}
          </PrivateWall>
        </div>
      )}
    </div>
  )
}
