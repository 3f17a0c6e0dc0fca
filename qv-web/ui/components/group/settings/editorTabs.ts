import type { ContentCardPlatformFragment } from 'qv-core/graphql/card/generated/fragments'
import type { GroupForm } from './useGroupForm'

/** The names of the editor's tabs are also their labels. */
export const UPDATE_GROUP_TABS = {
  GENERAL: 'General',
  PLATFORM_SURVEY: 'Platform Survey',
  SIGNUP_FORMS: 'Signup Forms',
  OPTIMIZE: 'Optimize',
} as const
export type GroupTab = (typeof UPDATE_GROUP_TABS)[keyof typeof UPDATE_GROUP_TABS]

type Platform = ContentCardPlatformFragment['platformSettings']

/** The tabs for the viewer. If the group's questions are the platform's, super admins edit them in "Platform Survey". */
export function getGroupTabs(
  { group, canChange }: Pick<GroupForm, 'group' | 'canChange'>,
  platform: Platform | undefined,
  isSuperAdmin: boolean,
  hiddenTabs: readonly GroupTab[] = [],
): GroupTab[] {
  const formUrl = group.settings?.formSpec?.url
  const hasSettings = canChange('settings')
  const offered: [isOffered: boolean, tab: GroupTab][] = [
    [true, UPDATE_GROUP_TABS.GENERAL],
    [hasSettings && isSuperAdmin && platform?.platformGroupOwner === group._id, UPDATE_GROUP_TABS.PLATFORM_SURVEY],
    [hasSettings && !(formUrl && platform?.forms?.[0]?.formCardUrl === formUrl), UPDATE_GROUP_TABS.SIGNUP_FORMS],
    [hasSettings, UPDATE_GROUP_TABS.OPTIMIZE],
  ]
  return offered.filter(([isOffered, tab]) => isOffered && !hiddenTabs.includes(tab)).map(([, tab]) => tab)
}
