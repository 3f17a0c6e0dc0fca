import { needsApproval } from '../join/joinRules'
import type { SignupTarget } from './newUserInput'
import type { SignupState } from './signupState'

/** Who signs up with the address to which he was invited is in as soon as he has confirmed it. */
export const isInvited = ({ mode, email }: Pick<SignupState, 'mode' | 'email'>, { invitedEmail }: SignupTarget) =>
  mode === 'email' && email.trim().toLowerCase() === invitedEmail?.toLowerCase()

/** Whether the group's administrators decide about the new person. */
export const needsJoinApproval = (state: Pick<SignupState, 'mode' | 'email'>, target: SignupTarget) =>
  Boolean(target.membershipGroup && needsApproval(target.membershipGroup)) && !isInvited(state, target)
