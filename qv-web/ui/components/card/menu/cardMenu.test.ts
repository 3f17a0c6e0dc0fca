import type { TFunction } from 'i18next'
import { expect, test } from 'vitest'
import { cardFixture } from '../cardFixture'
import { type CardActions, getTopRightList } from './cardMenu'

const t = ((_key: string, english: string) => english) as TFunction
const titles = (changes: Record<string, unknown>) => getTopRightList(cardFixture(changes), {} as CardActions, t).map(({ title }) => title)

const own = { author: { _id: 'me', profile: { loggedInUserConnectionStatus: 'isLoggedInUser' } } }
const editable = { ...own, loggedInUserCanEdit: true }
const eventGroup = { _id: 'bats', subtype: 'event', currentUserIsAdmin: true }
const showing = (group: object) => ({ ...editable, type: 'group', aliases: [{ __typename: 'GroupAliasHandle', group }] })
const rights = (...allowed: string[]) => ({
  canEditAllFields: false,
  featuresUserCanEdit: allowed.map((field) => ({ field, canUpdate: true })),
})

test.each([
  ['a reader', {}, ['Report', 'Bookmark', 'View Post']],
  ["an author who can't edit", { ...own, currentUserCanSuggestEdit: true }, ['Bookmark', 'Suggest Edit', 'View Post']],
  [
    'an editor who can also suggest edits',
    { ...editable, currentUserCanSuggestEdit: true, updateFeatureConstraints: rights() },
    ['Edit', 'Optimize', 'Delete', 'Bookmark', 'Suggest Edit', 'View Post'],
  ],
  ['an editor', editable, ['Edit', 'Optimize', 'Move', 'Edit Tags', 'Archive', 'Delete', 'Bookmark', 'View Post']],
  [
    'an editor who can only archive',
    { ...editable, isArchived: true, isBookmarked: true, updateFeatureConstraints: rights('action_archive') },
    ['Edit', 'Optimize', 'Unarchive', 'Delete', 'Remove Bookmark', 'View Post'],
  ],
  [
    'an editor of an event',
    { ...editable, type: 'event', updateFeatureConstraints: rights() },
    ['Edit', 'Notify Members', 'Optimize', 'Delete', 'Bookmark', 'View Post'],
  ],
  [
    'an editor of a card that shows an event group',
    { ...showing(eventGroup), updateFeatureConstraints: rights() },
    ['Edit', 'Optimize', 'Delete', 'Edit Tickets', 'Bookmark', 'View Post'],
  ],
  [
    'an editor of a card that shows a group of other admins',
    { ...showing({ _id: 'mill' }), updateFeatureConstraints: rights() },
    ['Optimize', 'Delete', 'Bookmark', 'View Post'],
  ],
  ['a reader of an image post', { type: 'image', media: { thumb: '/files/a.png' } }, ['Report', 'Bookmark', 'View Post', 'Download']],
])('the menu for %s has the right entries', (_, changes, offered) => {
  expect(titles(changes)).toEqual(offered)
})
