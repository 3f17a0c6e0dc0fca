import type { TFunction } from 'i18next'
import type { AccountStatus, SocialAction } from 'qv-core/graphql/generated/schemaTypes'
import { expect, test } from 'vitest'
import { getProfileTabFromQuery } from './feed/profileTabs'
import { buildProfileMenuItems, type ProfileOperations } from './profileMenu'

const t = ((_key: string, english: string) => english) as TFunction
const member = { isUserSuperAdmin: false, canCreate: ['*'] }

const superAdmin = { ...member, isUserSuperAdmin: true }

test.each<[string, SocialAction[], typeof member, string[], AccountStatus?]>([
  ['a member', ['follow'], member, ['Follow', 'Report or block']],
  ['a follower', ['unfollow'], member, ['Unfollow', 'Report or block']],
  ['a super admin', [], superAdmin, ['Report or block', 'Deactivate account']],
  ['a super admin who views a deactivated account', [], superAdmin, ['Report or block', 'Reactivate account'], 'inactive'],
])('the profile menu for %s', (_, socialActionsAllowed, viewer, titles, accountStatus) => {
  const menu = buildProfileMenuItems({ _id: 'ben', socialActionsAllowed, accountStatus }, viewer, {} as ProfileOperations, t)
  expect(menu.map(({ title }) => title)).toEqual(titles)
})

test.each([
  ['', 'newsfeed'],
  ['?from=menu&tab=bookmarks', 'bookmarks'],
  ['?tab=FEED', 'newsfeed'],
])('the query "%s" opens the tab %s', (search, tab) => {
  expect(getProfileTabFromQuery(search)).toBe(tab)
})
