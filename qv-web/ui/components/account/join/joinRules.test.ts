import { GroupAction, ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { expect, it } from 'vitest'
import { groupToVisit, needsApproval, signupLink } from './joinRules'

const group = (settings: object, groupActionsAllowed: GroupAction[] = [], ...parents: string[]) =>
  ({ _id: 'g1', settings, groupActionsAllowed, parentSubscriptions: parents.map((_id) => ({ _id })) }) as never

const CODE = { shortCode: 'RIVER' }
const coded = group(CODE)

it.each([
  [{ group: coded, language: 'nl' }, '/signup-group/RIVER/?lng=nl'],
  [{ group: coded, userId: 'u7' }, '/signup-group/RIVER/u7'],
  [{ group: coded, returnUrl: '/g/1?a=1&b=2#c', language: 'nl' }, '/signup-group/RIVER/?returnTo=%2Fg%2F1%3Fa%3D1%26b%3D2%23c&lng=nl'],
  [{ group: group({}), language: 'nl' }, '/signup?groupId=g1&lng=nl'],
])('the sign-up link for %j is %s', (parts, link) => expect(signupLink(parts)).toBe(link))

it.each([
  [group({ protectionLevel: ViewPermission.Secret, approvalRequired: false }), true],
  [group({ protectionLevel: ViewPermission.Private, approvalRequired: true }), true],
  [group({ protectionLevel: ViewPermission.Private }), false],
  [group({ protectionLevel: ViewPermission.Private, approvalRequired: true, ...CODE }), false],
  [Object.assign(group(CODE), { codeRequiresApproval: true }), true],
])('new members of the group %j need approval: %s', (joined, expected) => expect(needsApproval(joined)).toBe(expected))

it.each([
  ['the page of its parent group if that sells access', group(CODE, [GroupAction.PurchaseParentAccess], 'p1'), 'p1'],
  ["the group's own page if it sells access", group(CODE, [GroupAction.PurchaseAccess], 'p1'), 'g1'],
  ['no page if the parent group is missing', group(CODE, [GroupAction.PurchaseParentAccess]), undefined],
  ['no page if the group is free and has a code', group(CODE, [GroupAction.JoinGroup], 'p1'), undefined],
  ["the group's own page if it is free and has no code", group({}, [GroupAction.JoinGroup], 'p1'), 'g1'],
])('before joining a group, the user must visit %s', (_, joined, expected) => expect(groupToVisit(joined)).toBe(expected))
