import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import type { ReactNode } from 'react'
import { Avatar } from '../../../dsc/image/Avatar'
import { useModal } from '../../../dsc/overlay/useModal'
import { ProfileQuickView } from '../../social/screens'
import './MemberRow.css'

interface MemberRowProps {
  person: UserFragment
  /** Where the person stands, beside the name. */
  label?: string
  organization?: string | null
  /** What can be done. */
  children?: ReactNode
}

/** A person in a list. A press on the name opens the profile in short. */
export function MemberRow({ person, label, organization, children }: MemberRowProps) {
  const { newModal } = useModal()
  const { full_name, short_bio, picture } = person.profile ?? {}
  return (
    <div className="member-row">
      <button type="button" onClick={() => newModal(<ProfileQuickView user={person} />)}>
        <Avatar name={full_name} picture={picture} size={44} />
        <span className="member-row-text">
          <span>
            <strong>{full_name || 'Anonymous'}</strong>
            {label && <span className="member-row-label">{label}</span>}
          </span>
          {organization && <span>{organization}</span>}
          {short_bio && (
            <small dir="auto" title={short_bio}>
              {short_bio}
            </small>
          )}
        </span>
      </button>
      {children}
    </div>
  )
}
