import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import type { TFunction } from 'i18next'
import { MyBookmarks, MyEvents, MyPledges } from 'qv-core/graphql/card/generated/queries'
import { CommunityTypes, type RecommendationsForUserInput, RecommendationType } from 'qv-core/graphql/generated/schemaTypes'
import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import { MyCommunity, MyGroups } from 'qv-core/graphql/user/generated/queries'
import type { ComponentType } from 'react'
import { BookmarkIcon, BriefcaseIcon, CalendarIcon, DocumentIcon, FlagIcon, PeopleIcon, PersonIcon } from '../../dsc/icons'
import * as Kind from '../card/cardTypes'
import type { Group } from '../group/group'
import type { ListedCard } from '../social/cardRowMenu'

// The views of the community page. They are created on each render, as their names depend on the language.

export const COMMUNITY_URLS = {
  COMMUNITY: 'community',
  GROUPS: 'groups',
  PROJECTS: 'projects',
  EVENTS: 'events',
  ALLPEOPLE: 'people',
  SHAREDGROUPS: 'grouped',
  CONNECTIONS: 'connections',
  FOLLOWERS: 'followers',
  FOLLOWING: 'following',
  BOOKMARKS: 'bookmarks',
  PLEDGES: 'pledges',
  POSTINGS: 'postings',
  CONTENT: 'content',
} as const

export type ListedItem = UserFragment | Group | ListedCard

interface ItemPage {
  cursor?: string | null
  hasMore?: boolean | null
  results?: readonly ListedItem[] | null
}

/** The recommendations of a view, and their heading. */
export interface Recommended {
  stickyLabel: string
  variables: { input: RecommendationsForUserInput }
}

export interface CommunityView {
  _id: string
  url: string
  name: string
  icon: ComponentType
  /** The list's query. Without it, the view only has recommendations. */
  query?: TypedDocumentNode<Record<string, ItemPage | null | undefined>, OperationVariables>
  dataTarget?: string
  /** The available sort orders; the first is the default. */
  availableFilters: { _id: string; name: string }[]
  secondaryMenuOptions?: CommunityTypes[]
  recommendations?: Recommended
  /** Shows whole cards, as in a newsfeed, instead of rows. */
  displayFullCards?: boolean
  showReferenceHeader?: boolean
}

const CONTENT_TYPES = [
  Kind.CARD_IMAGE,
  Kind.CARD_IMAGE_SQUARE,
  Kind.CARD_DOCUMENT,
  Kind.CARD_LINK,
  Kind.CARD_TEXT,
  Kind.CARD_VIDEO,
  Kind.CARD_PLEDGE,
  Kind.CARD_EVENT,
  Kind.CARD_MAP,
]
const MOBILIZATION_TYPES = [Kind.CARD_MOBILIZATION, Kind.CARD_MOBILIZE, Kind.CARD_POSTING]

const recommend = (stickyLabel: string, type: RecommendationType, cardTypes?: string[]): Recommended => ({
  stickyLabel,
  variables: {
    input: { domains: [{ type: 'group' }], types: [type], filters: cardTypes ? { cardTypes } : null, limit: cardTypes ? 10 : 25 },
  },
})

export function COMMUNITY_VIEWS(t: TFunction): CommunityView[] {
  const text = (leaf: string, english: string) => t(`common:imports.qvWeb.ui.components.community.${leaf}`, english)
  const byName = { _id: 'az', name: 'A-Z' }
  const byDate = { _id: 'live', name: t('common:global.most_recent', 'Most recent') }
  return [
    {
      _id: 'view_community',
      url: COMMUNITY_URLS.COMMUNITY,
      name: text('community', 'Community'),
      icon: PersonIcon,
      query: MyCommunity,
      dataTarget: 'myCommunity',
      availableFilters: [byName, byDate],
      secondaryMenuOptions: Object.values(CommunityTypes),
      recommendations: recommend(text('people_you_should_know', 'People you should know'), RecommendationType.User),
    },
    {
      _id: 'view_groups',
      url: COMMUNITY_URLS.GROUPS,
      name: text('groups', 'Groups'),
      icon: PeopleIcon,
      query: MyGroups,
      dataTarget: 'myGroups',
      availableFilters: [byName, byDate],
      recommendations: recommend(text('shared_interests_groups', 'Groups that share your interests'), RecommendationType.Group),
    },
    {
      _id: 'view_bookmarks',
      url: COMMUNITY_URLS.BOOKMARKS,
      name: text('bookmarks', 'Bookmarks'),
      icon: BookmarkIcon,
      query: MyBookmarks,
      dataTarget: 'myBookmarks',
      availableFilters: [byName, { _id: 'live', name: 'Most Recent' }],
      displayFullCards: true,
      showReferenceHeader: true,
    },
    {
      _id: 'view_events',
      url: COMMUNITY_URLS.EVENTS,
      name: text('events', 'Events'),
      icon: CalendarIcon,
      query: MyEvents,
      dataTarget: 'myEvents',
      availableFilters: [byName, byDate],
    },
    {
      _id: 'view_pledges',
      url: COMMUNITY_URLS.PLEDGES,
      name: text('pledges', 'Pledges'),
      icon: FlagIcon,
      query: MyPledges,
      dataTarget: 'myPledges',
      availableFilters: [byDate],
      displayFullCards: true,
    },
    {
      _id: 'view_content',
      url: COMMUNITY_URLS.CONTENT,
      name: 'Content',
      icon: DocumentIcon,
      availableFilters: [byDate],
      recommendations: recommend('Content', RecommendationType.ContentCard, CONTENT_TYPES),
    },
    {
      _id: 'view_postings',
      url: COMMUNITY_URLS.POSTINGS,
      name: 'Mobilization',
      icon: BriefcaseIcon,
      availableFilters: [byDate],
      recommendations: recommend('Mobilization', RecommendationType.ContentCard, MOBILIZATION_TYPES),
    },
  ]
}

/** The filters for lists of people. */
export function COMMUNITY_SECONDARY_OPTIONS(t: TFunction): { _id: CommunityTypes; url: string; name: string }[] {
  const text = (leaf: string, english: string) => t(`common:imports.qvWeb.ui.components.community.${leaf}`, english)
  return [
    { _id: CommunityTypes.AllPeople, url: COMMUNITY_URLS.ALLPEOPLE, name: text('all_people', 'All people') },
    { _id: CommunityTypes.SharedGroups, url: COMMUNITY_URLS.SHAREDGROUPS, name: text('shared_groups', 'Shared groups') },
    { _id: CommunityTypes.Connections, url: COMMUNITY_URLS.CONNECTIONS, name: text('my_connections', 'My connections') },
    { _id: CommunityTypes.Following, url: COMMUNITY_URLS.FOLLOWING, name: text('following', 'Following') },
    { _id: CommunityTypes.Followers, url: COMMUNITY_URLS.FOLLOWERS, name: text('my_followers', 'My followers') },
  ]
}
