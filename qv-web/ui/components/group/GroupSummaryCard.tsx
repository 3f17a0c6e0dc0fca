import { truncate } from 'qv-core/utilities/text'
import { Link } from 'react-router'
import { getBackgroundImageSet } from '../../dsc/image/backgroundImageSet'
import { getDefaultCoverImage, getDefaultThumbImage } from '../../dsc/image/defaultImages'
import { getGradientBackgroundStyle } from '../../dsc/image/gradientBackground'
import { ImageSetBackground } from '../../dsc/image/ImageSetBackground'
import './GroupSummaryCard.css'

const BIO_LENGTH = 60

interface GroupSummary {
  profile?: { full_name?: string | null; short_bio?: string | null; picture?: string | null; coverPhoto?: string | null } | null
}

interface GroupSummaryCardProps<Group extends GroupSummary> {
  group: Group
  /** Makes a link of the card. */
  link?: string
  /** Called for a click on the group's picture. */
  onSelect?(group: Group): void
}

/** A group in a few lines over its cover. */
export function GroupSummaryCard<Group extends GroupSummary>({ group, link, onSelect }: GroupSummaryCardProps<Group>) {
  const { full_name, short_bio, picture, coverPhoto } = group.profile ?? {}
  const [src, srcSet] = getBackgroundImageSet(picture || getDefaultThumbImage(), 64)
  const card = {
    className: 'group-summary-card',
    style: getGradientBackgroundStyle(coverPhoto || getDefaultCoverImage(full_name), 0.3, 0.6),
  }
  const content = (
    <>
      <ImageSetBackground src={src} srcSet={srcSet} className="group-summary-card-picture" onClick={() => onSelect?.(group)} />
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
