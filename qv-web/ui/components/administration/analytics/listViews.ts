import type { TFunction } from 'i18next'
import type { GetEngagementFiltersQuery } from 'qv-core/graphql/analytics/generated/queries'
import type {
  EngagementDataType,
  EngagementFilterInput,
  EngagementSortType,
  EngagementType,
  SortOrder,
} from 'qv-core/graphql/generated/schemaTypes'
import { COUNTRY_NAMES } from '../../generic/countryNames'

export type EngagementFilterData = NonNullable<GetEngagementFiltersQuery['getEngagementFilters']>

export interface EngagementSortOption {
  _id: string
  name: string
  type: EngagementSortType
  order: SortOrder
}

interface Subfilter {
  _id: string
  name: string
  is?: boolean
}

export interface EngagementFilterOption {
  _id: string
  name: string
  subfilters: Subfilter[]
  getFilterQuery?: (choice: Subfilter) => EngagementFilterInput
}

/** What a list contains, and how it can be filtered and sorted. */
export interface EngagementListView {
  _id: string
  engagementType: EngagementType
  aggregationType: EngagementDataType
  filterOptions: EngagementFilterOption[]
  /** The first one is the default. */
  sortOptions: EngagementSortOption[]
}

const SORT_OPTIONS = {
  MOST_PLEDGES: { _id: 'most-pledges', name: 'Most Pledges', type: 'PLEDGES', order: 'DESC' },
  LEAST_PLEDGES: { _id: 'least-pledges', name: 'Least Pledges', type: 'PLEDGES', order: 'ASC' },
  AZ: { _id: 'a-z', name: 'A-Z', type: 'NAME', order: 'ASC' },
  ZA: { _id: 'z-a', name: 'Z-A', type: 'NAME', order: 'DESC' },
  RECENTLY_JOINED: { _id: 'recently-joined', name: 'Recently Joined', type: 'JOIN_DATE', order: 'DESC' },
  OLDEST_MEMBER: { _id: 'oldest-member', name: 'Oldest Join Date', type: 'JOIN_DATE', order: 'ASC' },
  RECENTLY_CREATED: { _id: 'recently-created', name: 'Recently Created', type: 'CREATE_DATE', order: 'DESC' },
  OLDEST_GROUPS: { _id: 'oldest-created', name: 'Oldest Created', type: 'CREATE_DATE', order: 'ASC' },
  RECENTLY_RECRUITED: { _id: 'recently-recruited', name: 'Recently Recruited', type: 'RECRUIT_DATE', order: 'DESC' },
  OLDEST_RECRUITED: { _id: 'oldest-recruited', name: 'Oldest Recruitment Date', type: 'RECRUIT_DATE', order: 'ASC' },
  MOST_VOTES: { _id: 'most-votes', name: 'Most Votes', type: 'VOTES', order: 'DESC' },
  LEAST_VOTES: { _id: 'least-votes', name: 'Least Votes', type: 'VOTES', order: 'ASC' },
  MOST_COMMENTS: { _id: 'most-comments', name: 'Most Comments', type: 'COMMENTS', order: 'DESC' },
  LEAST_COMMENTS: { _id: 'least-comments', name: 'Least Comments', type: 'COMMENTS', order: 'ASC' },
  MOST_POSTS: { _id: 'most-posts', name: 'Most Posts', type: 'POSTS', order: 'DESC' },
  LEAST_POSTS: { _id: 'least-posts', name: 'Least Posts', type: 'POSTS', order: 'ASC' },
} satisfies Record<string, EngagementSortOption>

type SortKey = keyof typeof SORT_OPTIONS
type FilterKey = 'SELECT_FILTER' | 'NATION' | 'GROUP' | 'CUSTOM_FIELD' | 'RECRUITER' | 'NEW_RECRUIT'

export const getCountryName = (t: TFunction, code: string) => t(`common:countries.names.${code}`, COUNTRY_NAMES[code] ?? code)

/** The menu is empty until the group's filters have loaded. */
export function buildEngagementFilterMenu(
  t: TFunction,
  data: EngagementFilterData | null | undefined,
): Partial<Record<FilterKey, EngagementFilterOption>> {
  if (!data) return {}
  return {
    SELECT_FILTER: { _id: '-none-', name: 'None', subfilters: [] },
    NATION: {
      _id: 'NATION',
      name: 'Nations',
      subfilters: (data.nations ?? []).map((code) => ({ _id: code, name: getCountryName(t, code) })),
      getFilterQuery: ({ _id }) => ({ type: 'NATION', values: [_id] }),
    },
    GROUP: {
      _id: 'GROUP',
      name: 'Groups',
      subfilters: (data.groups ?? []).map(({ _id, profile }) => ({ _id, name: profile?.nickname || profile?.full_name || '' })),
      getFilterQuery: ({ _id }) => ({ type: 'GROUP', parentUrl: _id }),
    },
    CUSTOM_FIELD: {
      _id: 'CUSTOM_FIELD',
      name: 'Custom Fields',
      subfilters: [],
      getFilterQuery: ({ _id }) => ({ type: 'CUSTOM_FIELD', cfId: _id }),
    },
    RECRUITER: { _id: 'RECRUITER', name: 'Recruiter', subfilters: [] },
    NEW_RECRUIT: {
      _id: 'NEW_RECRUIT',
      name: 'New Recruits',
      subfilters: [
        { _id: 'success', name: 'Success', is: true },
        { _id: 'not-sucess', name: 'Not Successful', is: false },
      ],
      getFilterQuery: ({ is }) => ({ type: 'NEW_RECRUIT', is }),
    },
  }
}

const BY_NAME: SortKey[] = ['AZ', 'ZA']
const MEMBER_SORTS: SortKey[] = [...BY_NAME, 'RECENTLY_JOINED', 'OLDEST_MEMBER']
const GROUP_SORTS: SortKey[] = [...BY_NAME, 'RECENTLY_CREATED', 'OLDEST_GROUPS']

const LIST_VIEWS: [_id: string, EngagementType, EngagementDataType, FilterKey[], SortKey[]][] = [
  [
    'USER_LIST',
    'PLEDGES',
    'USERS',
    ['SELECT_FILTER', 'NATION', 'GROUP', 'CUSTOM_FIELD'],
    ['MOST_PLEDGES', 'LEAST_PLEDGES', ...MEMBER_SORTS],
  ],
  ['GROUP_LIST', 'PLEDGES', 'GROUPS', ['SELECT_FILTER', 'NATION'], ['MOST_PLEDGES', 'LEAST_PLEDGES', ...GROUP_SORTS]],
  ['NATION_LIST', 'PLEDGES', 'NATIONS', ['SELECT_FILTER', 'GROUP'], ['MOST_PLEDGES', 'LEAST_PLEDGES', ...GROUP_SORTS]],
  [
    'RECRUIT_LIST',
    'PLEDGES',
    'RECRUITS',
    ['SELECT_FILTER', 'NATION', 'GROUP', 'RECRUITER', 'NEW_RECRUIT'],
    [...BY_NAME, 'RECENTLY_RECRUITED', 'OLDEST_RECRUITED'],
  ],
  ...(['VOTES', 'COMMENTS', 'POSTS'] as const).flatMap((type): typeof LIST_VIEWS => [
    [
      `member-engagement-${type.toLowerCase()}`,
      type,
      'USERS',
      ['SELECT_FILTER', 'NATION', 'GROUP'],
      [`MOST_${type}`, `LEAST_${type}`, ...MEMBER_SORTS],
    ],
    [
      `group-engagement-${type.toLowerCase()}`,
      type,
      'GROUPS',
      ['SELECT_FILTER', 'NATION'],
      [`MOST_${type}`, `LEAST_${type}`, ...GROUP_SORTS],
    ],
  ]),
]

export function getEngagementListViews(t: TFunction, data: EngagementFilterData | null | undefined): EngagementListView[] {
  const menu = buildEngagementFilterMenu(t, data)
  return LIST_VIEWS.map(([_id, engagementType, aggregationType, filters, sorts]) => ({
    _id,
    engagementType,
    aggregationType,
    filterOptions: filters.flatMap((key) => menu[key] ?? []),
    sortOptions: sorts.map((key) => SORT_OPTIONS[key]),
  }))
}
