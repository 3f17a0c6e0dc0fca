import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import type { ReactNode } from 'react'
import { Row, RowButton } from '../../../dsc/list/Row'
import { useModal } from '../../../dsc/overlay/useModal'
import { ProfileQuickView } from '../../social/screens'

interface MemberRowProps {
  person: UserFragment
  /** Where the person stands, beside the name. */
  label?: string
  organization?: string | null
  /** What can be done. */
  children?: ReactNode
}

/** A person in a list. A press opens the profile in short. */
export function MemberRow({ person, label, organization, children }: MemberRowProps) {
  const { newModal } = useModal()
  const { full_name, short_bio, picture } = person.profile ?? {}
  return (
    <Row avatar={{ name: full_name, picture }} end={children}>
      <RowButton onClick={() => newModal(<ProfileQuickView user={person} />)}>
        {full_name || 'Anonymous'} {label && <small>{label}</small>}
      </RowButton>
      {organization && <small dir="auto">{organization}</small>}
      {short_bio && <small dir="auto">{short_bio}</small>}
    </Row>
  )
}
