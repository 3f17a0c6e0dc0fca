import type { FieldPolicy, StoreObject, TypePolicies } from '@apollo/client'
import { appendUnique, cursorPolicy, inputCursorPolicy, replaceWithIncoming, samplingPolicy } from './cacheMerges'

const append: FieldPolicy = { merge: appendUnique }
const replace: FieldPolicy = { merge: replaceWithIncoming }

/** Queries select different parts of these objects, so their fields are merged. */
const merged = (...fields: string[]) => Object.fromEntries(fields.map((field) => [field, { merge: true }]))

const sorted = (typeName: string) => ({ sortedAs: typeName, sort: 'sortType' })
const cards = sorted('PaginatedCards')
const groups = sorted('PaginatedGroups')

/** The cache key of a record. `id` isn't used: depending on the type, it is the id of a survey question or of an external account. */
export const dataIdFromObject = ({ __typename, _id }: Readonly<StoreObject>) => (__typename && _id ? `${__typename}:${_id}` : undefined)

const events = cursorPolicy(['searchQuery', 'filter', 'hideActive', 'sortType', 'locationType', 'location', 'distance'])

export const TYPE_POLICIES: TypePolicies = {
  Query: {
    fields: {
      myGroups: cursorPolicy(['searchQuery', 'role', 'protectionLevel', 'sortType'], groups),
      paginatedGroupTemplates: cursorPolicy(['searchQuery', 'sortType', 'subtypes']),
      userFeed: cursorPolicy(['_id', 'sortType'], cards),
      paginatedNewsFeed: cursorPolicy(['filterIds', 'sortType', 'groupId'], cards),
      paginatedChildrenFromCard: cursorPolicy(['url', 'sortType', 'tags'], cards),
      getTemplatesAvailableToUser: cursorPolicy(['sortType', 'type']),
      myBookmarks: cursorPolicy(['searchQuery', 'sortType'], cards),
      myPledges: cursorPolicy(['searchQuery', 'sortType'], cards),
      myEvents: cursorPolicy(['searchQuery', 'sortType'], cards),
      myInterestedEvents: cursorPolicy([]),
      myBookmarkedEvents: events,
      getEventsInMyGroups: events,
      getMyEvents: events,
      getEventAttendance: cursorPolicy(['cardUrl']),
      getChildrenAccounts: cursorPolicy(['sortType']),
      childrenFromCard: append,
      myCommunity: cursorPolicy(['searchQuery', 'sortType', 'type'], sorted('PaginatedUsers')),
      getUserMessageThreads: cursorPolicy(['userId', 'hasUnreadMessages'], {
        list: 'threads',
        sortedAs: 'PaginatedMessageThreads',
        sort: true,
      }),
      getMessagesForThread: cursorPolicy(['threadId'], { list: 'messages' }),
      commentsForCard: cursorPolicy(['url'], sorted('PaginatedComments')),
      getPledgers: cursorPolicy(['cardId']),
      getTaskHistory: cursorPolicy(['type', 'cardId', 'sortType', 'pledgeKeyId'], sorted('PaginatedTaskCompletion')),
      notificationsForLoggedInUser: replace,
      listUsers: replace,
      listMembers: replace,
      listCards: replace,
      booksFromShelf: replace,
      newsFeed: append,
      getPledgesForGroup: replace,
      getRandomEngagementCardSampling: samplingPolicy(['groupIds', 'userId']),
      recommendationsForUser: inputCursorPolicy(['types', 'filters'], 'recommendations', { list: 'recommendations' }),
      runSearchJob: inputCursorPolicy(['text', 'filters', 'scopes'], 'results'),
      getOrdersForLoggedInUser: { keyArgs: ['statuses'], ...replace },
      getOrdersForUserForGroup: { keyArgs: ['groupId', 'status'], ...replace },
    },
  },
  Group: {
    fields: {
      ...merged('profile', 'settings', 'paymentSettings', 'eventOverviewDetails', 'channelsBook'),
      childGroups: cursorPolicy(['includeGrandChildren'], groups),
      members: cursorPolicy([]),
      owners: cursorPolicy([]),
      dashboard: cursorPolicy(['sortType', 'subtype'], cards),
      tableOfContents: cursorPolicy(['sortType'], cards),
    },
  },
  User: { fields: { ...merged('profile', 'roles', 'paymentSettings'), createdContent: append } },
  PaymentSettings: { fields: merged('stripeCustomer') },
  MessageThread: {
    fields: {
      messages: {
        // The navigation bar queries threads without their messages; that result must not remove the preview shown in the inbox.
        merge: (stored, incoming) => (stored?.messages?.length && incoming?.hasMore && !incoming.messages?.length ? stored : incoming),
      },
    },
  },
  Comment: { fields: { children: cursorPolicy([]) } },
  /** The same stream appears in several channels, with a different notification level in each, so it must not be cached by its id. */
  NotificationStream: { keyFields: false },
  TranslationKeypairs: { keyFields: false },
  /** Copied events and courses keep the ids of these parts, but each copy can change them. So they must not be cached by id either. */
  CourseLevel: { keyFields: false },
  CourseStep: { keyFields: false },
  TimeAndPlaceSettings: { keyFields: false },
  SponsorTier: { keyFields: false },
  Sponsor: { keyFields: false },
  CustomField: { keyFields: false, fields: { values: replace } },
  AliasItem: {
    keyFields: ({ url, title }) => (url || title ? `AliasItem:${JSON.stringify({ url, title })}` : false),
    fields: merged('item'),
  },
  ContentCard: {
    fields: {
      ...merged(
        'media',
        'library_settings',
        'date',
        'links',
        'label',
        'vote_settings',
        'loggedInUserVotes',
        'reference',
        'currentViewPermissions',
        'updateFeatureConstraints',
        'mobilizationSettings',
        'postingSettings',
        'applicationItems',
        'formSpecificationSettings',
        'eventOverviewDetails',
      ),
      children: { keyArgs: ['restrictType', 'sort', 'limit', 'offset', 'includeArchived'], ...replace },
      cardActionsAllowed: replace,
      rolesAvailable: replace,
    },
  },
  UserCourse: { fields: { currentState: replace } },
}
