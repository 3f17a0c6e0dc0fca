import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import type { ReactNode } from 'react'
import { Row, RowButton } from '../../../dsc/list/Row'
import { useModal } from '../../../dsc/overlay/useModal'
import { ProfileQuickView } from '../../social/screens'

interface MemberRowProps {
  person: UserFragment
  /** The person's role, shown beside the name. */
  label?: string
  /** A line below the name. */
  detail?: string | null
  /** Action buttons. */
  children?: ReactNode
}

/** A person in a list. A click opens a short version of their profile. */
export function MemberRow({ person, label, detail, children }: MemberRowProps) {
  const { newModal } = useModal()
  const { full_name, short_bio, picture } = person.profile ?? {}
  return (
    <Row avatar={{ name: full_name, picture }} end={children}>
      <RowButton onClick={() => newModal(<ProfileQuickView user={person} />)}>
        {full_name || 'Anonymous'} {label && <small>{label}</small>}
      </RowButton>
      {detail && <p dir="auto">{detail}</p>}
      {short_bio && <small dir="auto">{short_bio}</small>}
    </Row>
  )
}
