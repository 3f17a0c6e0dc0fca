import { truncate } from 'qv-core/utilities/text'
import { type ComponentType, useEffect } from 'react'
import { useTranslation } from 'react-i18next'
import { SmartLink } from '../../../dsc/link/SmartLink'
import { lazyScreen } from '../../generic/lazyScreen'
import {
  CARD_COURSE,
  CARD_DOCUMENT,
  CARD_EMBED,
  CARD_EVENT,
  CARD_GROUP,
  CARD_IMAGE,
  CARD_IMAGE_FULL,
  CARD_IMAGE_SQUARE,
  CARD_LINK,
  CARD_QUOTE,
  CARD_RESEARCH,
  CARD_TEXT,
  CARD_VIDEO,
} from '../cardTypes'
import { getMajorVersion } from '../cardVersion'
import type { ContentCard } from '../contentCard'
import { DocumentMediaItem } from './DocumentMediaItem'
import { ErrorPhotoItem } from './ErrorPhotoItem'
import { LinkItem } from './LinkItem'
import './MediaCardBody.css'
import { PhotoItem } from './PhotoItem'
import { VideoItem } from './VideoItem'

export interface MediaItemProps {
  card: ContentCard
  maxWidth?: number
  onLoad?(): void
}

const MEDIA_ITEMS: Record<string, ComponentType<MediaItemProps>> = {
  [CARD_TEXT]: () => null,
  [CARD_IMAGE]: PhotoItem,
  [CARD_IMAGE_FULL]: PhotoItem,
  [CARD_IMAGE_SQUARE]: PhotoItem,
  [CARD_LINK]: LinkItem,
  [CARD_DOCUMENT]: DocumentMediaItem,
  [CARD_VIDEO]: VideoItem,
  [CARD_QUOTE]: lazyScreen(() => import('./QuoteItem')),
  [CARD_EMBED]: lazyScreen(() => import('./EmbedItem')),
  [CARD_RESEARCH]: lazyScreen(() => import('./ResearchItem')),
  // Lists that show nothing but the media show these too.
  [CARD_COURSE]: lazyScreen(() => import('./LearningItem')),
  [CARD_EVENT]: lazyScreen(() => import('./EventItem')),
  [CARD_GROUP]: lazyScreen(() => import('./EventGroupItem')),
}

/** These name themselves. */
const WITHOUT_CAPTION: readonly (string | null | undefined)[] = [
  CARD_IMAGE,
  CARD_IMAGE_SQUARE,
  CARD_DOCUMENT,
  CARD_QUOTE,
  CARD_EMBED,
  CARD_EVENT,
  CARD_GROUP,
]

/** The picture, link, file or film of a card, with its name. */
export function MediaCardBody({ card, maxWidth, onLoad }: MediaItemProps) {
  const Item = MEDIA_ITEMS[card.type ?? ''] ?? ErrorPhotoItem
  const isPhoto = Item === PhotoItem
  useEffect(() => {
    if (isPhoto) return
    const timer = setTimeout(() => onLoad?.(), 1)
    return () => clearTimeout(timer)
  }, [isPhoto, onLoad])
  return (
    <div className="mc-media-post-wrapper">
      <Item card={card} maxWidth={maxWidth} onLoad={onLoad} />
      {!WITHOUT_CAPTION.includes(card.type) && <MediaTextContainer card={card} />}
    </div>
  )
}

function MediaTextContainer({ card }: { card: ContentCard }) {
  const { t } = useTranslation()
  const { type, vs, links, description } = card
  const title = getMajorVersion(vs) >= 1 ? links?.title : card.title
  if (!title) return null
  const summary = type !== CARD_LINK && type !== CARD_VIDEO && description
  return (
    <div className="mc-media-text-container" dir="auto">
      <SmartLink
        className="mc-post-title"
        to={links?.source}
        title={t('common:imports.qvWeb.ui.components.card.mediaCard.mediaTextContainer.alt_text', 'Open')}
      >
        {title}
      </SmartLink>
      {summary && <p>{summary.length > 250 ? truncate(summary, 200) : summary}</p>}
    </div>
  )
}
