import { needsApproval } from '../join/joinRules'
import type { SignupTarget } from './newUserInput'
import type { SignupState } from './signupState'

/** People who sign up with the link from an invitation, or with the email address they were invited at, need no approval. */
const isInvited = ({ mode, email }: Pick<SignupState, 'mode' | 'email'>, { invitedEmail, invitationToken }: SignupTarget) =>
  Boolean(invitationToken) || (mode === 'email' && email.trim().toLowerCase() === invitedEmail?.toLowerCase())

/** Whether an admin of the group has to approve the new member. */
export const needsJoinApproval = (state: Pick<SignupState, 'mode' | 'email'>, target: SignupTarget) =>
  Boolean(target.membershipGroup && needsApproval(target.membershipGroup)) && !isInvited(state, target)
