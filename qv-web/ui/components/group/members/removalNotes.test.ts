import { GroupSubtype, ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { expect, test } from 'vitest'
import { getRemovalNotes } from './removalNotes'

const { Public, Private, Secret } = ViewPermission

// Each row: the group, the expected notes besides "removal_return", the settings, and the number of subgroups.
test.each([
  ['a public group', [], { protectionLevel: Public, shortCode: 'OWLS' }, 0],
  ['a private group that anybody can join', [], { protectionLevel: Private, shortCode: 'OWLS' }, 0],
  ['a private group without a code', ['removal_below'], { protectionLevel: Private, approvalRequired: true }, 2],
  ['a private group', ['removal_code'], { protectionLevel: Private, approvalRequired: true, shortCode: 'OWLS' }, 0],
  ['a secret group', ['removal_below', 'removal_code'], { protectionLevel: Secret, shortCode: 'OWLS' }, 2],
])('before removing a member from %s, the admin is shown the notes %j', (_, expected, settings, totalChildGroups) => {
  const keys = (subtype: GroupSubtype) =>
    getRemovalNotes({ subtype, totalChildGroups, settings: settings as never }, (key) => key, 'Carl').split('\n\n')
  expect(keys(GroupSubtype.General).filter((key) => key !== 'removal_return')).toEqual(expected)
  expect(keys(GroupSubtype.Event)).not.toContain('removal_code')
})
