import { type CurrentUser, useCurrentUser } from 'qv-core/client/currentUser'
import { useBlockedUsersQuery, useCurrentUserSimpleQuery, useUserPageSimpleQuery } from 'qv-core/graphql/user/generated/queries'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Navigate, useLocation, useNavigate, useParams } from 'react-router'
import { useAuthLink } from '../../components/account/useAuthLink'
import { isHero } from '../../components/account/userKinds'
import { useReopenedForm } from '../../components/editing/storedFormDraft'
import { lazyScreen } from '../../components/generic/lazyScreen'
import { useNavigationState } from '../../components/navigation/NavigationState'
import { ProfileFeed } from '../../components/profile/feed/ProfileFeed'
import { OwnActions } from '../../components/profile/OwnActions'
import { ProfileFeedActions } from '../../components/profile/ProfileFeedActions'
import { ProfileHeader } from '../../components/profile/ProfileHeader'
import { OwnProfilePhoto, ProfilePhoto } from '../../components/profile/ProfilePhoto'
import { VerifyEmailBanner } from '../../components/profile/VerifyEmailBanner'
import { EarnedCredentials } from '../../components/quest/screens'
import { UnblockButton } from '../../components/social/UnblockButton'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { Lightbox } from '../../dsc/overlay/Lightbox'
import type { PageProps } from '../pageProps'

const DarkUpdateProfile = lazyScreen(() => import('../../components/profile/edit/DarkUpdateProfile'))

/** The user's own profile, or that of the person in the URL. */
export default function ProfileContainer({ token, loggedInUser, userDataState }: PageProps) {
  const { userId } = useParams()
  const authLink = useAuthLink()
  if (!token) return <Navigate replace to={authLink('/signup')} />
  if (!loggedInUser) return userDataState.loading ? <LoadingIndicator /> : <LoadFailure {...userDataState} />
  if (!userId || userId === loggedInUser._id) return <OwnProfile />
  return <OtherProfile key={userId} userId={userId} viewer={loggedInUser} />
}

function OwnProfile() {
  const { userId } = useParams()
  const { data, loading, error, refetch } = useCurrentUserSimpleQuery()
  const editor = useProfileEditor()
  useReopenedForm(`${useCurrentUser().currentUser?._id}`, { edit: editor.open })
  const person = data?.currentUser
  if (!person) return loading ? <LoadingIndicator /> : <LoadFailure error={error} retry={refetch} />

  const { email } = person.profile ?? {}
  return (
    <div className="profile-page">
      {email && person.isVerified === false && <VerifyEmailBanner email={email} />}
      <ProfileHeader person={person} photo={<OwnProfilePhoto person={person} />}>
        <OwnActions edit={editor.open} />
      </ProfileHeader>
      <EarnedCredentials />
      <ProfileFeed isOwn personId={person._id} personalFeed={userId ? null : person.personalUserfeed} />
      <Lightbox isMounted={editor.isOpen} close={editor.close} darkMode>
        {(close) => <DarkUpdateProfile closeModalHandler={close} />}
      </Lightbox>
    </div>
  )
}

function OtherProfile({ userId, viewer }: { userId: string; viewer: CurrentUser }) {
  const { data, loading, error, refetch } = useUserPageSimpleQuery({ variables: { _id: userId } })
  const person = data?.userPage?.user
  if (person)
    return (
      <div className="profile-page other-user">
        <ProfileHeader person={person} photo={<ProfilePhoto person={person} />}>
          <ProfileFeedActions person={person} viewer={viewer} />
        </ProfileHeader>
        <ProfileFeed isOwn={false} isHero={isHero(person)} personId={userId} />
      </div>
    )
  if (loading) return <LoadingIndicator />
  if (!data) return <LoadFailure error={error} retry={refetch} />
  return <UnavailableProfile userId={userId} />
}

/** If the viewer has blocked the person, their profile offers to unblock them. */
function UnavailableProfile({ userId }: { userId: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  const { data, loading, error, refetch } = useBlockedUsersQuery()
  const blocked = data?.blockedUsers?.find(({ _id }) => _id === userId)
  if (loading && !data) return <LoadingIndicator />
  if (!data) return <LoadFailure error={error} retry={refetch} />
  if (blocked)
    return (
      <EmptyState isPage type="nocontent" declaration={t('blocked', 'You have blocked {{name}}', { name: blocked.profile?.full_name })}>
        <UnblockButton userId={userId} />
      </EmptyState>
    )
  return (
    <EmptyState
      isPage
      type="error"
      declaration={t('declaration', "Something isn't right here")}
      instruction={t('user_not_found.instruction', 'This person could not be found.')}
    />
  )
}

/** The editor opens from the page, and by its own URL. */
function useProfileEditor() {
  const { tab } = useParams()
  const { state } = useLocation()
  const navigate = useNavigate()
  const { toggleSlideMenu } = useNavigationState()
  const [isOpen, setIsOpen] = useState(false)

  function close() {
    setIsOpen(false)
    if (!tab) return
    navigate('/u/profile', { replace: true })
    if (state?.fromSlideMenu) toggleSlideMenu()
  }
  return { isOpen: isOpen || tab !== undefined, open: () => setIsOpen(true), close }
}
