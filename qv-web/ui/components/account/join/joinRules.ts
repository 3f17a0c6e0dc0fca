import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import type { MembershipGroup } from '../useGroupLookup'

type JoinGroup = Pick<MembershipGroup, '_id' | 'settings' | 'groupActionsAllowed' | 'parentSubscriptions'>

/** Whether an admin has to approve new members. The server sends `shortCode` only to people who have the group's invite code. */
export const needsApproval = ({ settings, codeRequiresApproval }: Pick<MembershipGroup, 'settings' | 'codeRequiresApproval'>) =>
  settings?.shortCode
    ? Boolean(codeRequiresApproval)
    : settings?.protectionLevel === 'secret' || (settings?.protectionLevel !== 'public' && Boolean(settings?.approvalRequired))

export const hasSignupQuestions = ({ settings }: Pick<JoinGroup, 'settings'>) => Boolean(settings?.customSignupFields?.length)

/** The group whose page the person must visit first: to buy access, or because there is no code to join with. */
export function groupToVisit(group: JoinGroup): string | undefined {
  const [parent] = group.parentSubscriptions ?? []
  if (parent && group.groupActionsAllowed?.includes(GroupAction.PurchaseParentAccess)) return parent._id
  return group.groupActionsAllowed?.includes(GroupAction.PurchaseAccess) || !group.settings?.shortCode ? group._id : undefined
}

interface SignupLink {
  group: Pick<JoinGroup, '_id' | 'settings'>
  /** Id of an account that others have prepared for the visitor. */
  userId?: string
  returnUrl?: string | null
  language?: string
}

/** The URL at which a visitor signs up for the group. */
export function signupLink({ group, userId = '', returnUrl, language }: SignupLink): string {
  const code = group.settings?.shortCode
  const parameters = Object.entries({ groupId: code ? undefined : group._id, returnTo: returnUrl, lng: language })
    .filter(([, value]) => value)
    .map(([name, value]) => `${name}=${encodeURIComponent(value!)}`)
  return `${code ? `/signup-group/${encodeURIComponent(code)}/${userId}` : '/signup'}${parameters.length > 0 ? '?' : ''}${parameters.join('&')}`
}
