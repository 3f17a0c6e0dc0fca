import type { TFunction } from 'i18next'
import { expect, test } from 'vitest'
import { cardFixture } from '../cardFixture'
import { type CardActions, getTopRightList } from './cardMenu'

const t = ((_key: string, english: string) => english) as TFunction
const titles = (changes: Record<string, unknown>) => getTopRightList(cardFixture(changes), {} as CardActions, t).map(({ title }) => title)

const own = { author: { _id: 'me', profile: { loggedInUserConnectionStatus: 'isLoggedInUser' } } }
const editable = { ...own, loggedInUserCanEdit: true }
const eventGroup = { _id: 'bats', subtype: 'event', currentUserIsAdmin: true }
const groupCard = (group: object) => ({ ...editable, type: 'group', aliases: [{ __typename: 'GroupAliasHandle', group }] })
const permissions = (...allowed: string[]) => ({
  canEditAllFields: false,
  featuresUserCanEdit: allowed.map((field) => ({ field, canUpdate: true })),
})

test.each([
  ['a reader', {}, ['Report', 'Bookmark', 'View Post']],
  ["an author who can't edit", { ...own, currentUserCanSuggestEdit: true }, ['Bookmark', 'Suggest Edit', 'View Post']],
  [
    'an editor who can also suggest edits',
    { ...editable, currentUserCanSuggestEdit: true, updateFeatureConstraints: permissions() },
    ['Edit', 'Optimize', 'Delete', 'Bookmark', 'Suggest Edit', 'View Post'],
  ],
  ['an editor', editable, ['Edit', 'Optimize', 'Move', 'Edit Tags', 'Archive', 'Delete', 'Bookmark', 'View Post']],
  [
    'an editor who can only archive',
    { ...editable, isArchived: true, isBookmarked: true, updateFeatureConstraints: permissions('action_archive') },
    ['Edit', 'Optimize', 'Unarchive', 'Delete', 'Remove Bookmark', 'View Post'],
  ],
  [
    'an editor of an event',
    { ...editable, type: 'event', updateFeatureConstraints: permissions() },
    ['Edit', 'Notify Members', 'Optimize', 'Delete', 'Bookmark', 'View Post'],
  ],
  [
    'an editor of a card that shows an event group',
    { ...groupCard(eventGroup), updateFeatureConstraints: permissions() },
    ['Edit', 'Optimize', 'Delete', 'Edit Tickets', 'Bookmark', 'View Post'],
  ],
  [
    'an editor of a card that shows a group of other admins',
    { ...groupCard({ _id: 'mill' }), updateFeatureConstraints: permissions() },
    ['Optimize', 'Delete', 'Bookmark', 'View Post'],
  ],
  ['a reader of an image post', { type: 'image', media: { thumb: '/files/a.png' } }, ['Report', 'Bookmark', 'View Post', 'Download']],
])('the menu for %s has the right entries', (_, changes, expected) => {
  expect(titles(changes)).toEqual(expected)
})
