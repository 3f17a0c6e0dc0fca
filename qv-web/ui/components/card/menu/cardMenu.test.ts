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
  ['a reader', ['Report', 'Bookmark', 'View Post'], {}],
  ["an author who can't edit", ['Bookmark', 'Suggest Edit', 'View Post'], { ...own, currentUserCanSuggestEdit: true }],
  [
    'an editor who can also suggest edits',
    ['Edit', 'Optimize', 'Delete', 'Bookmark', 'Suggest Edit', 'View Post'],
    { ...editable, currentUserCanSuggestEdit: true, updateFeatureConstraints: permissions() },
  ],
  ['an editor', ['Edit', 'Optimize', 'Move', 'Edit Tags', 'Archive', 'Delete', 'Bookmark', 'View Post'], editable],
  [
    'an editor who can only archive',
    ['Edit', 'Optimize', 'Unarchive', 'Delete', 'Remove Bookmark', 'View Post'],
    { ...editable, isArchived: true, isBookmarked: true, updateFeatureConstraints: permissions('action_archive') },
  ],
  [
    'an editor of an event',
    ['Edit', 'Notify Members', 'Optimize', 'Delete', 'Bookmark', 'View Post'],
    { ...editable, type: 'event', updateFeatureConstraints: permissions() },
  ],
  [
    'an editor of a card that shows an event group',
    ['Edit', 'Optimize', 'Delete', 'Edit Tickets', 'Bookmark', 'View Post'],
    { ...groupCard(eventGroup), updateFeatureConstraints: permissions() },
  ],
  [
    'an editor of a card that shows a group of other admins',
    ['Optimize', 'Delete', 'Bookmark', 'View Post'],
    { ...groupCard({ _id: 'mill' }), updateFeatureConstraints: permissions() },
  ],
  ['a reader of an image post', ['Report', 'Bookmark', 'View Post', 'Download'], { type: 'image', media: { thumb: '/files/a.png' } }],
])('the menu for %s has the entries %j', (_, expected, changes) => {
  expect(titles(changes)).toEqual(expected)
})
