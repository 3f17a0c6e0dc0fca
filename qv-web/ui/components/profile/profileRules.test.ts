import type { TFunction } from 'i18next'
import type { SocialAction } from 'qv-core/graphql/generated/schemaTypes'
import { expect, test } from 'vitest'
import { getProfileTabFromQuery } from './feed/profileTabs'
import { buildProfileMenuItems, type ProfileOperations } from './profileMenu'

const t = ((_key: string, english: string) => english) as TFunction
const member = { isUserSuperAdmin: false, canCreate: ['*'] }

test.each<[string, SocialAction[], typeof member, string[]]>([
  ['a member', ['follow'], member, ['Follow', 'Report or block']],
  ['a follower', ['unfollow'], member, ['Unfollow', 'Report or block']],
  ['an administrator of the platform', [], { ...member, isUserSuperAdmin: true }, ['Report or block', 'Deactivate account']],
])('%s is offered', (_, socialActionsAllowed, viewer, offered) => {
  const menu = buildProfileMenuItems({ _id: 'ben', socialActionsAllowed }, viewer, {} as ProfileOperations, t)
  expect(menu.map(({ title }) => title)).toEqual(offered)
})

test.each([
  ['', 'newsfeed'],
  ['?from=menu&tab=bookmarks', 'bookmarks'],
  ['?tab=FEED', 'newsfeed'],
])('"%s" opens the tab %s', (search, tab) => {
  expect(getProfileTabFromQuery(search)).toBe(tab)
})
