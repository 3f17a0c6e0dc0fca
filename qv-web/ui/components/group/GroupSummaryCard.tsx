import { truncate } from 'qv-core/utilities/text'
import { Link } from 'react-router'
import { Avatar } from '../../dsc/image/Avatar'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { getGradientBackgroundStyle } from '../../dsc/image/gradientBackground'
import './GroupSummaryCard.css'

const BIO_LENGTH = 60

interface GroupSummary {
  profile?: { full_name?: string | null; short_bio?: string | null; picture?: string | null; coverPhoto?: string | null } | null
}

interface GroupSummaryCardProps {
  group: GroupSummary
  /** Turns the card into a link. */
  link?: string
}

/** A group's name, picture and short description over its cover. */
export function GroupSummaryCard({ group, link }: GroupSummaryCardProps) {
  const { full_name, short_bio, picture, coverPhoto } = group.profile ?? {}
  const card = {
    className: 'group-summary-card',
    style: getGradientBackgroundStyle(coverPhoto || getDefaultCoverImage(full_name), 0.3, 0.6),
  }
  const content = (
    <>
      <Avatar name={full_name} picture={picture} size={64} isPerson={false} />
      <div>
        <h3>{full_name}</h3>
        {short_bio && <p>{truncate(short_bio, BIO_LENGTH)}</p>}
      </div>
    </>
  )
  return link ? (
    <Link {...card} to={link}>
      {content}
    </Link>
  ) : (
    <section {...card}>{content}</section>
  )
}
