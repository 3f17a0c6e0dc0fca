import { expect, it } from 'vitest'
import { listParentGroups } from './parentGroups'

const group = (_id: string, path: string, currentUserIsAdmin = true) => ({
  _id,
  path,
  currentUserIsAdmin,
  profile: { full_name: `The ${_id}` },
})

const network = group('network', ',root,')
const active = group('active', ',root,network,')
const inside = group('inside', ',root,network,')
const stray = group('stray', ',root,elsewhere,')
const own = group('own', ',root,')

it.each([
  [
    'the network, a group in it and the active group',
    { activeGroup: active, groups: { results: [network, inside, active] } },
    ['ACTIVE: The active', '(The network): The inside', '+ New (The network) Network', '+ New Root Group'],
  ],
  [
    'groups with different parents, sorted by parent',
    { activeGroup: group('other', ',root,', false), groups: { results: [active, stray, inside, group('other', ',root,', false)] } },
    ['ACTIVE: The active', 'The stray', 'The inside'],
  ],
  [
    'a second root group',
    { groups: { results: [active, network, own] } },
    ['ACTIVE: The active', '(ROOT): The own', '+ New (The network) Network', '+ New Root Group'],
  ],
  ['no group', undefined, []],
])('the form for a new group lists the possible parent groups for an admin of %s', (_case, user, texts) => {
  const { defaultId, entries } = listParentGroups(user)
  expect(entries.map(({ text }) => text)).toEqual(texts)
  expect(defaultId).toBe(entries[0]?.value)
})
