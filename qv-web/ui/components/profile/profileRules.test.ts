import type { TFunction } from 'i18next'
import type { AccountStatus, SocialAction } from 'qv-core/graphql/generated/schemaTypes'
import { expect, test } from 'vitest'
import { getProfileTabFromQuery } from './feed/tabs'
import { buildProfileMenuItems, type ProfileOperations } from './profileMenu'

const t = ((_key: string, english: string) => english) as TFunction
const member = { isUserSuperAdmin: false, canCreate: ['*'] }

const superAdmin = { ...member, isUserSuperAdmin: true }

test.each<[string, string[], SocialAction[], typeof member, AccountStatus?]>([
  ['a member', ['Follow', 'Report or block'], ['follow'], member],
  ['a follower', ['Unfollow', 'Report or block'], ['unfollow'], member],
  ['a super admin', ['Report or block', 'Deactivate account'], [], superAdmin],
  ['a super admin who views a deactivated account', ['Report or block', 'Reactivate account'], [], superAdmin, 'inactive'],
])('the profile menu for %s has the entries %j', (_, titles, socialActionsAllowed, viewer, accountStatus) => {
  const menu = buildProfileMenuItems({ _id: 'ben', socialActionsAllowed, accountStatus }, viewer, {} as ProfileOperations, t)
  expect(menu.map(({ title }) => title)).toEqual(titles)
})

test.each([
  ['', 'newsfeed'],
  ['?from=menu&tab=bookmarks', 'bookmarks'],
  ['?tab=FEED', 'newsfeed'],
])('the query "%s" in the URL opens the profile tab %s', (search, tab) => {
  expect(getProfileTabFromQuery(search)).toBe(tab)
})
