import { useApolloClient } from '@apollo/client/react'
import type { UpdateCustomFieldsInput } from 'qv-core/graphql/generated/schemaTypes'
import { useAddGroupToUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { clearSignupAnswers } from '../signup/signupStorage'
import type { MembershipGroup } from '../useGroupLookup'
import { groupToVisit, needsApproval } from './joinRules'

export const APPROVAL_NOTICE = 'Thank you for registering. We will contact you upon approval.'

/** Adds the logged-in user to a group. If they have to buy access or have no code, it opens the group's page instead. */
export function useJoinGroup(customFields?: UpdateCustomFieldsInput[]) {
  const client = useApolloClient()
  const navigate = useNavigate()
  const [addGroupToUser, { error }] = useAddGroupToUserMutation()
  const [isJoining, setIsJoining] = useState(false)

  async function join(group: MembershipGroup, destination: string) {
    const groupId = groupToVisit(group)
    // The group's page doesn't ask the questions again, so the answers are saved first.
    if (groupId && !customFields?.length) return navigate(`/g/${groupId}`)
    try {
      await addGroupToUser({ variables: { shortCode: group.settings?.shortCode ?? '', customFields } })
    } catch {
      // The form shows the mutation's error.
      return
    }
    // The answers are saved now, so the sign-up wizard mustn't restore them.
    clearSignupAnswers()
    if (!groupId && needsApproval(group)) window.alert(APPROVAL_NOTICE)
    await client.resetStore()
    navigate(groupId ? `/g/${groupId}` : destination)
  }

  async function joinOnce(group: MembershipGroup, destination: string) {
    setIsJoining(true)
    await join(group, destination)
    setIsJoining(false)
  }
  return { join: joinOnce, isJoining, error }
}
