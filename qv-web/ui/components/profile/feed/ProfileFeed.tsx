import type { CurrentUser } from 'qv-core/client/currentUser'
import { useUserFeedQuery } from 'qv-core/graphql/user/generated/queries'
import { includes } from 'qv-core/utilities/objects'
import { type ComponentType, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useLocation } from 'react-router'
import { OrderHistory } from '../../commerce/screens'
import { NewPostBox } from '../../composer/NewPostBox'
import { ErrorBoundary } from '../../generic/ErrorBoundary'
import { PrivateWall } from '../../generic/PrivateWall'
import './ProfileFeed.css'
import { ProfileTabs } from './ProfileTabs'
import { ProfileBookmarksTab, ProfileConnectionsTab, ProfileEventsTab, ProfilePostsTab } from './tabLists'
import { getProfileTabFromQuery, PROFILE_TABS, type ProfileTab } from './tabs'

const LISTS: Record<ProfileTab, ComponentType<{ personId: string }>> = {
  [PROFILE_TABS.FEED]: ProfilePostsTab,
  [PROFILE_TABS.CONNECTIONS]: ProfileConnectionsTab,
  [PROFILE_TABS.BOOKMARKS]: ProfileBookmarksTab,
  [PROFILE_TABS.EVENTS]: ProfileEventsTab,
  [PROFILE_TABS.PURCHASES]: OrderHistory,
}

interface ProfileFeedProps {
  personId: string
  isOwn: boolean
  isHero?: boolean
  /** The feed to which the user can post here. Missing at `/u/<id>`, where their own profile has no post box. */
  personalFeed?: CurrentUser['personalUserfeed']
}

/** The tabs below a profile's header: the person's posts and, on the user's own profile, lists such as their connections and bookmarks. */
export function ProfileFeed(props: ProfileFeedProps) {
  const { t } = useTranslation()
  const { search } = useLocation()
  const { data } = useUserFeedQuery({ variables: { _id: props.personId } })
  if (data?.userFeed === null)
    return (
      <div className="profile-feed">
        <PrivateWall
          text={
            props.isHero
              ? t('private_hero', "Only this hero's family, connections and group administrators can see what is posted here.")
              : t('private_profile', 'Only connections, and people who share a group with this person, can see what is posted here.')
          }
        />
      </div>
    )
  // A link to a tab opens it even if another one is open.
  return <Feed key={search} firstTab={getProfileTabFromQuery(search)} {...props} />
}

function Feed({ personId, isOwn, personalFeed, firstTab }: ProfileFeedProps & { firstTab: ProfileTab }) {
  const { t } = useTranslation()
  const [tab, setTab] = useState(firstTab)
  const List = LISTS[tab]
  return (
    <section className="profile-feed">
      <h2 className="out-of-sight">{t('common:profile_feed', 'Posts and lists')}</h2>
      <ProfileTabs isOwn={isOwn} tab={tab} onChoose={setTab} />
      {personalFeed && !includes<ProfileTab>(tab, [PROFILE_TABS.PURCHASES, PROFILE_TABS.EVENTS]) && (
        <NewPostBox chapter={personalFeed} showConfirmation />
      )}
      <ErrorBoundary key={tab}>
        <List personId={personId} />
      </ErrorBoundary>
    </section>
  )
}
