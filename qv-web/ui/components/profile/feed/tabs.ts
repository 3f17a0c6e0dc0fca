import { getQueryParam } from 'qv-core/config/urls'

export const PROFILE_TABS = {
  FEED: 'newsfeed',
  CONNECTIONS: 'connections',
  BOOKMARKS: 'bookmarks',
  EVENTS: 'events',
  PURCHASES: 'purchases',
} as const
export type ProfileTab = (typeof PROFILE_TABS)[keyof typeof PROFILE_TABS]

/** The tab in the URL, or the posts. */
export function getProfileTabFromQuery(search: string): ProfileTab {
  const requested = getQueryParam('tab', search)
  return Object.values(PROFILE_TABS).find((tab) => tab === requested) ?? PROFILE_TABS.FEED
}
