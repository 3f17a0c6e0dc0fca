import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { expect, test } from 'vitest'
import { getGroupTabs, UPDATE_GROUP_TABS } from './editorTabs'
import { type EditedGroup, type GroupFields, getGroupUpdate, groupToUpdateInput } from './groupFields'
import { findCodeProblem } from './shortCode'

const groupWith = (members: object, settings: object = {}) =>
  ({
    _id: 'g',
    profile: { full_name: 'Choir', short_bio: null },
    settings: { __typename: 'GroupSettings', ...settings },
    ...members,
  }) as EditedGroup

test('the update of a group contains only the changed fields and their previous values', () => {
  const choir = groupWith({}, { groupChatroom: null, subscriptions: ['songs'] })
  const update = (changes: Partial<GroupFields>) => getGroupUpdate(choir, groupToUpdateInput(choir), changes)
  const { input, before } = update({
    name: 'Night Choir',
    summary: '',
    'settings.groupChatroom': false,
    'settings.subscriptions': ['songs'],
  })
  expect(input).toEqual({ _id: 'g', name: 'Night Choir', settings: { groupChatroom: false } })
  expect(before).toMatchObject({ _id: 'g', name: 'Choir', settings: { groupChatroom: null } })
  expect(update({ name: 'Night Choir' }).input).toEqual({ _id: 'g', name: 'Night Choir' })
})

const account = { charges_enabled: true, details_submitted: true, payouts_enabled: true }
const selling = { doesSellMembership: true, paymentSettings: { stripeAccount: account } }

test.each([
  ['a private group becomes public', {}, 'public'],
  ['a group that sells memberships stays private', selling, 'private'],
  ['an event with tickets can be public', { ...selling, subtype: 'event' }, 'public'],
  [
    "a group that can't receive payments yet becomes public",
    { doesSellMembership: true, paymentSettings: { stripeAccount: { ...account, payouts_enabled: false } } },
    'public',
  ],
])('publishing a group: %s', (_case, members, protectionLevel) => {
  const group = groupWith(members, { protectionLevel: ViewPermission.Private, approvalRequired: true })
  const { input } = getGroupUpdate(group, {}, { 'settings.protectionLevel': ViewPermission.Public })
  expect(input.settings).toMatchObject({ protectionLevel })
})

test('the suggested reading of a group is numbered in its stored order until it has ranks', () => {
  const rankOf = (settings: object) => groupToUpdateInput(groupWith({}, settings))['settings.tocSettings']?.rankOrder
  expect(rankOf({ subscriptions: [] })).toEqual([])
  expect(rankOf({ subscriptions: ['a', 'b'] })).toEqual([
    { key: 'a', value: 1 },
    { key: 'b', value: 2 },
  ])
  expect(rankOf({ subscriptions: ['a'], tocSettings: { rankOrder: [{ __typename: 'TableOfContentsRank', key: 'a', value: 7 }] } })).toEqual(
    [{ key: 'a', value: 7 }],
  )
})

test.each([
  ['', true, 'Not a valid short code.'],
  ['ABC', true, 'Shortcode must be more than 3 characters.'],
  ['ABCD', true, undefined],
  ['ABCD', undefined, undefined],
  ['AB CD', true, "A code can't have spaces."],
  ['AB', false, 'Duplicate shortcode found'],
])('the group code "%s" (available: %s) gets the message: %s', (code, isFree, problem) =>
  expect(findCodeProblem(code, isFree)).toBe(problem),
)

test('the tabs of the group settings depend on permissions and on which group owns the platform', () => {
  const { GENERAL, PLATFORM_SURVEY, SIGNUP_FORMS, OPTIMIZE } = UPDATE_GROUP_TABS
  const group = groupWith({}, { formSpec: { url: 'form' } })
  const form = { group, canChange: () => true }
  const platform = { platformGroupOwner: 'g', forms: [{ formCardUrl: 'form' }] } as never
  expect(getGroupTabs(form, undefined, true)).toEqual([GENERAL, SIGNUP_FORMS, OPTIMIZE])
  expect(getGroupTabs(form, platform, true)).toEqual([GENERAL, PLATFORM_SURVEY, OPTIMIZE])
  expect(getGroupTabs(form, platform, false)).toEqual([GENERAL, OPTIMIZE])
  expect(getGroupTabs({ group, canChange: (member) => member !== 'settings' }, platform, true)).toEqual([GENERAL])
  expect(getGroupTabs(form, undefined, true, [GENERAL, PLATFORM_SURVEY])).toEqual([SIGNUP_FORMS, OPTIMIZE])
})
