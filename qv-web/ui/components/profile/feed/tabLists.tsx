import { MyBookmarks, MyInterestedEvents } from 'qv-core/graphql/card/generated/queries'
import { CommunityTypes } from 'qv-core/graphql/generated/schemaTypes'
import { MyCommunity, UserFeed } from 'qv-core/graphql/user/generated/queries'
import { useTranslation } from 'react-i18next'
import { CardList } from '../../card/CardList'
import { ContentCardView } from '../../card/ContentCardView'
import { Newsfeed } from '../../feed/Newsfeed'
import { CommunityListItem } from '../../social/CommunityListItem'
import { CommunitySection } from '../../social/CommunitySection'
import { EventGroupCard } from './EventGroupCard'
import { PagedList } from './PagedList'

// The first is about the person whose profile it is, the others are the reader's own.

const PAGE = { searchQuery: '', limit: 10, sortType: 'az' }

export function ProfilePostsTab({ personId }: { personId: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  return (
    <PagedList
      query={UserFeed}
      variables={{ _id: personId }}
      getPage={({ userFeed }) => userFeed}
      empty={{ declaration: t('no_posts.declaration', 'No posts yet') }}
    >
      {(cards) => <Newsfeed cards={cards} showReferenceHeader />}
    </PagedList>
  )
}

export function ProfileConnectionsTab() {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr.no_connections' })
  return (
    <PagedList
      query={MyCommunity}
      variables={{ ...PAGE, type: CommunityTypes.Connections }}
      getPage={({ myCommunity }) => myCommunity}
      empty={{
        declaration: t('declaration', 'No connections yet'),
        instruction: t('instruction_no_username', 'Open the profile of somebody you know, and connect.'),
      }}
    >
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
  return (
    <PagedList
      query={MyBookmarks}
      variables={PAGE}
      getPage={({ myBookmarks }) => myBookmarks}
      empty={{
        declaration: t('no_posts.declaration', 'No posts yet'),
        instruction: t('no_bookmarks.instruction', 'What you bookmark is kept for you here.'),
      }}
    >
      {(cards) => <Newsfeed cards={cards} showReferenceHeader />}
    </PagedList>
  )
}

export function ProfileEventsTab() {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  return (
    <PagedList
      query={MyInterestedEvents}
      variables={{}}
      getPage={({ myInterestedEvents }) => myInterestedEvents}
      empty={{ declaration: t('no_events.declaration', 'No Events Found') }}
    >
      {(events) => (
        <CardList cards={events}>
          {(event) =>
            event.__typename === 'Group' ? <EventGroupCard group={event} /> : <ContentCardView card={event} showReferenceHeader />
          }
        </CardList>
      )}
    </PagedList>
  )
}
