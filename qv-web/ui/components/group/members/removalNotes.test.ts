import { GroupSubtype, ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { expect, test } from 'vitest'
import { getRemovalNotes } from './removalNotes'

const { Public, Private, Secret } = ViewPermission

// The settings, the number of groups below, and the notes besides the one about coming back.
test.each([
  ['a public group', { protectionLevel: Public, shortCode: 'OWLS' }, 0, []],
  ['a private group that anybody can join', { protectionLevel: Private, shortCode: 'OWLS' }, 0, []],
  ['a private group without a code', { protectionLevel: Private, approvalRequired: true }, 2, ['removal_below']],
  ['a private group', { protectionLevel: Private, approvalRequired: true, shortCode: 'OWLS' }, 0, ['removal_code']],
  ['a secret group', { protectionLevel: Secret, shortCode: 'OWLS' }, 2, ['removal_below', 'removal_code']],
])('before a removal from %s, the admin reads what it entails there', (_, settings, totalChildGroups, expected) => {
  const keys = (subtype: GroupSubtype) =>
    getRemovalNotes({ subtype, totalChildGroups, settings: settings as never }, (key) => key, 'Carl').split('\n\n')
  expect(keys(GroupSubtype.General).filter((key) => key !== 'removal_return')).toEqual(expected)
  expect(keys(GroupSubtype.Event)).not.toContain('removal_code')
})
