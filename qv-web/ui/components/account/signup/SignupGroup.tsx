import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { useParams } from 'react-router'
import { GroupSummaryCard } from '../../group/GroupSummaryCard'
import type { MembershipGroup } from '../useGroupLookup'

/** The group that the visitor signs up for, unless it is the site's default group, which everybody joins. */
export function SignupGroup({ group }: { group?: MembershipGroup | null }) {
  const { shortCode } = useParams()
  const { disableInlinePrefilledSignupLink, defaultGroupCode } = getBrandedConfig()
  const isEverybodys = disableInlinePrefilledSignupLink && shortCode === defaultGroupCode
  return group && !isEverybodys && <GroupSummaryCard group={group} />
}
