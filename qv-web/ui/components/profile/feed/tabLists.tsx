import { MyBookmarks, MyInterestedEvents } from 'qv-core/graphql/card/generated/queries'
import { CommunityTypes } from 'qv-core/graphql/generated/schemaTypes'
import { MyCommunity, UserFeed } from 'qv-core/graphql/user/generated/queries'
import { useTranslation } from 'react-i18next'
import { CardList } from '../../card/CardList'
import { EventCard } from '../../event/EventCard'
import { Newsfeed } from '../../feed/Newsfeed'
import { PagedList, usePagedList } from '../../generic/PagedList'
import { CommunityListItem } from '../../social/CommunityListItem'
import { CommunitySection } from '../../social/CommunitySection'

// `ProfilePostsTab` shows the posts of the profile's owner. All other lists belong to the viewer.

const PAGE = { searchQuery: '', limit: 10, sortType: 'az' }

export function ProfilePostsTab({ personId }: { personId: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  const posts = usePagedList({ query: UserFeed, variables: { _id: personId }, getPage: ({ userFeed }) => userFeed })
  return (
    <PagedList list={posts} empty={{ declaration: t('no_posts.declaration', 'No posts yet') }}>
      {(cards) => <Newsfeed cards={cards} showReferenceHeader />}
    </PagedList>
  )
}

export function ProfileConnectionsTab() {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr.no_connections' })
  const variables = { ...PAGE, type: CommunityTypes.Connections }
  const connections = usePagedList({ query: MyCommunity, variables, getPage: ({ myCommunity }) => myCommunity })
  const empty = {
    declaration: t('declaration', 'No connections yet'),
    instruction: t('instruction_no_username', 'Open the profile of somebody you know, and connect.'),
  }
  return (
    <PagedList list={connections} empty={empty}>
      {(people) => (
        <CommunitySection>
          {people.map((person) => (
            <CommunityListItem key={person._id} source={person} connected />
          ))}
        </CommunitySection>
      )}
    </PagedList>
  )
}

export function ProfileBookmarksTab() {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  const bookmarks = usePagedList({ query: MyBookmarks, variables: PAGE, getPage: ({ myBookmarks }) => myBookmarks })
  const empty = {
    declaration: t('no_bookmarks.declaration', 'No bookmarks yet'),
    instruction: t('no_bookmarks.instruction', 'Your bookmarks will appear here.'),
  }
  return (
    <PagedList list={bookmarks} empty={empty}>
      {(cards) => <Newsfeed cards={cards} showReferenceHeader />}
    </PagedList>
  )
}

export function ProfileEventsTab() {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  const events = usePagedList({ query: MyInterestedEvents, variables: {}, getPage: ({ myInterestedEvents }) => myInterestedEvents })
  return (
    <PagedList list={events} empty={{ declaration: t('no_events.declaration', 'No Events Found') }}>
      {(cards) => <CardList cards={cards}>{(event) => <EventCard event={event} />}</CardList>}
    </PagedList>
  )
}
