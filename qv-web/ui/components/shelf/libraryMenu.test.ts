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
  ['a reader', { loggedInUserCanEdit: false }, ['Follow', 'Report', 'Share']],
  ['a follower', { loggedInUserCanEdit: false, loggedInUserFollows: true }, ['Unfollow', 'Report', 'Share']],
  [
    'a reader who can ask to become an admin',
    { loggedInUserCanEdit: false, cardActionsAllowed: ['adminJoin'] },
    ['Follow', 'Request Admin Role', 'Report', 'Share'],
  ],
  ['an editor', { loggedInUserCanEdit: true }, ['New collection', 'Edit', 'Move', 'Edit Tags', 'Delete', 'Follow', 'Report', 'Share']],
  [
    'an editor with few permissions',
    { loggedInUserCanEdit: true, updateFeatureConstraints: canOnlyMove },
    ['New collection', 'Edit', 'Move', 'Follow', 'Report', 'Share'],
  ],
])('offers %s the permitted actions', (_, card, titles) => {
  const menu = buildResourceMenu({ updateFeatureConstraints: null, ...card } as Parameters<typeof buildResourceMenu>[0], all, t)
  expect(menu.map(({ title }) => title)).toEqual(titles)
})
