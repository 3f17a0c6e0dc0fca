import { formatDate } from 'qv-core/utilities/formatDate'
import type { ComponentType } from 'react'
import { Link } from 'react-router'
import { CalendarIcon, DocumentIcon, FlagIcon, HeartIcon, type IconProps, LinkIcon, PlayIcon, TrophyIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'
import { getGradientBackgroundStyle } from '../../../dsc/image/gradientBackground'
import { useModal } from '../../../dsc/overlay/useModal'
import { showsAuthor } from '../../card/cardPresentation'
import { CARD_DOCUMENT, CARD_EVENT, CARD_IMAGE, CARD_IMAGE_SQUARE, CARD_LINK, CARD_MOBILIZATION, CARD_VIDEO } from '../../card/cardTypes'
import type { ContentCard } from '../../card/contentCard'
import { formatEventDateRange } from '../../event/eventDates'
import { usePlainText } from '../../search/usePlainText'
import { getCoverKind } from './coverKind'

/** Icons for cards that aren't shown with a picture. */
const RECOMMENDATION_ICONS: Record<string, ComponentType<IconProps>> = {
  event: CalendarIcon,
  document: DocumentIcon,
  mobilization: FlagIcon,
  link: LinkIcon,
  volunteer: HeartIcon,
  actionCampaign: TrophyIcon,
}

const TYPES_WITH_PICTURE: (string | null | undefined)[] = [CARD_IMAGE, CARD_IMAGE_SQUARE, CARD_VIDEO]
/** Types of cards that show their author below the title. */
const TYPES_WITH_AUTHOR: (string | null | undefined)[] = [CARD_DOCUMENT, CARD_LINK]

function getSubtitle({ type, reference, eventOverviewDetails }: ContentCard) {
  const group = reference?.groupSource?.profile?.full_name
  const days = eventOverviewDetails?.dates?.[0]
  if (type === CARD_EVENT) return days && formatEventDateRange(days)
  return type === CARD_MOBILIZATION && group ? `By ${group}` : undefined
}

/** A small preview that links to a card. */
export function RecommendationCover({ card }: { card: ContentCard }) {
  const { closeModal } = useModal()
  const toPlainText = usePlainText()
  const { type, title, body, media, url } = card
  const link = { to: `/c/${url}`, onClick: closeModal }

  if (TYPES_WITH_PICTURE.includes(type)) {
    const background = getGradientBackgroundStyle(media?.thumb || getDefaultCoverImage(title), 0.1, 0.7)
    return (
      <Link {...link} className="recommendation-cover recommendation-picture" style={background}>
        {type === CARD_VIDEO && <PlayIcon size={32} />}
        <strong dir="auto">{title || toPlainText(body)}</strong>
      </Link>
    )
  }
  const Icon = RECOMMENDATION_ICONS[getCoverKind(card)]
  const subtitle = getSubtitle(card)
  return (
    <Link {...link} className="recommendation-cover recommendation-text">
      {Icon ? <Icon size={28} /> : <RecommendationAuthorHeader card={card} />}
      {subtitle && <small>{subtitle}</small>}
      {title && <strong dir="auto">{title}</strong>}
      {TYPES_WITH_AUTHOR.includes(type) && <RecommendationAuthorHeader card={card} />}
      {!Icon && <p dir="auto">{toPlainText(body)}</p>}
    </Link>
  )
}

function RecommendationAuthorHeader({ card }: { card: ContentCard }) {
  const { full_name, picture } = card.author?.profile ?? {}
  if (!full_name || !showsAuthor(card)) return null
  return (
    <span className="recommendation-author">
      <Avatar name={full_name} picture={picture} size={28} />
      <span>
        {full_name}
        <time>{formatDate(card.date?.last_update, 'ddd MMM DD YYYY')}</time>
      </span>
    </span>
  )
}
