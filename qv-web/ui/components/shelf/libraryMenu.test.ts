import type { TFunction } from 'i18next'
import { expect, it, vi } from 'vitest'
import { buildResourceMenu } from './libraryMenu'

const t = ((_key: string, english: string) => english) as unknown as TFunction
const act = vi.fn()
const all = {
  create: act,
  edit: act,
  move: act,
  editTags: act,
  delete: act,
  follow: act,
  unfollow: act,
  requestAdmin: act,
  report: act,
  share: act,
}
const canOnlyMove = { canEditAllFields: false, featuresUserCanEdit: [{ type: null, field: 'action_move', options: null, canUpdate: true }] }

it.each([
  ['a reader', ['Follow', 'Report', 'Share'], { loggedInUserCanEdit: false }],
  ['a follower', ['Unfollow', 'Report', 'Share'], { loggedInUserCanEdit: false, loggedInUserFollows: true }],
  [
    'a reader who can ask to become an admin',
    ['Follow', 'Request Admin Role', 'Report', 'Share'],
    { loggedInUserCanEdit: false, cardActionsAllowed: ['adminJoin'] },
  ],
  ['an editor', ['New collection', 'Edit', 'Move', 'Edit Tags', 'Delete', 'Follow', 'Report', 'Share'], { loggedInUserCanEdit: true }],
  [
    'an editor with few permissions',
    ['New collection', 'Edit', 'Move', 'Follow', 'Report', 'Share'],
    { loggedInUserCanEdit: true, updateFeatureConstraints: canOnlyMove },
  ],
])('the menu for %s has the entries %j', (_, titles, card) => {
  const menu = buildResourceMenu({ updateFeatureConstraints: null, ...card } as Parameters<typeof buildResourceMenu>[0], all, t)
  expect(menu.map(({ title }) => title)).toEqual(titles)
})
