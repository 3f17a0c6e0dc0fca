import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { useParams } from 'react-router'
import { GroupSummaryCard } from '../../group/GroupSummaryCard'
import type { MembershipGroup } from '../useGroupLookup'

/** The group that the visitor signs up for. A site can hide its default group here, as everybody joins it. */
export function SignupGroup({ group }: { group?: MembershipGroup | null }) {
  const { shortCode } = useParams()
  const { disableInlinePrefilledSignupLink, defaultGroupCode } = getBrandedConfig()
  const isDefaultGroup = disableInlinePrefilledSignupLink && shortCode === defaultGroupCode
  return group && !isDefaultGroup && <GroupSummaryCard group={group} />
}
