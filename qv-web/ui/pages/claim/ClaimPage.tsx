import { getQueryParam } from 'qv-core/config/urls'
import { useUserQuery } from 'qv-core/graphql/user/generated/queries'
import { useLocation, useParams } from 'react-router'
import { IntroPageLayout } from '../../components/account/IntroPageLayout'
import { JoinGroupForm } from '../../components/account/join/JoinGroupForm'
import { LibraryGate } from '../../components/account/LibraryGate'
import { useDefaultGroup } from '../../components/account/useDefaultGroup'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'

/** For people whose account has been prepared by somebody else. They take it over by signing up for the group. */
export default function ClaimPage() {
  const defaultGroup = useDefaultGroup()
  const { userId = '', shortCode = defaultGroup.code } = useParams()
  const { search } = useLocation()
  const { data, loading, error, refetch } = useUserQuery({ variables: { _id: userId, temp: true } })

  if (error) return <LoadFailure error={error} retry={refetch} />
  return (
    <LibraryGate>
      {loading || defaultGroup.loading ? (
        <LoadingIndicator count={1} />
      ) : (
        <IntroPageLayout>
          <JoinGroupForm
            defaultUserObject={data?.user}
            shortCode={shortCode}
            returnUrl={getQueryParam('returnTo', search)}
            groupId={getQueryParam('groupId', search)}
          />
        </IntroPageLayout>
      )}
    </LibraryGate>
  )
}
