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
])('leads a visitor to the sign-up: %#', (parts, link) => expect(signupLink(parts)).toBe(link))

it.each([
  [group({ protectionLevel: ViewPermission.Secret, approvalRequired: false }), true],
  [group({ protectionLevel: ViewPermission.Private, approvalRequired: true }), true],
  [group({ protectionLevel: ViewPermission.Private }), false],
  [group({ protectionLevel: ViewPermission.Private, approvalRequired: true, ...CODE }), false],
])('knows who has to wait: %#', (asked, expected) => expect(needsApproval(asked)).toBe(expected))

it.each([
  ['the parent that sells access', group(CODE, [GroupAction.PurchaseParentAccess], 'p1'), 'p1'],
  ['the group that sells access', group(CODE, [GroupAction.PurchaseAccess], 'p1'), 'g1'],
  ['no group without a parent', group(CODE, [GroupAction.PurchaseParentAccess]), undefined],
  ['no group that is free', group(CODE, [GroupAction.JoinGroup], 'p1'), undefined],
  ['the free group that has no code', group({}, [GroupAction.JoinGroup], 'p1'), 'g1'],
])('sends on to %s', (_, asked, expected) => expect(groupToVisit(asked)).toBe(expected))
