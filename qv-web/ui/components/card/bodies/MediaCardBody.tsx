import { truncate } from 'qv-core/utilities/text'
import type { ComponentType } from 'react'
import { useTranslation } from 'react-i18next'
import { SmartLink } from '../../../dsc/link/SmartLink'
import { CARD_LINK, CARD_VIDEO } from '../cardTypes'
import { getMajorVersion } from '../cardVersion'
import type { ContentCard } from '../contentCard'
import { useLoadNotification } from '../useLoadNotification'
import { ErrorPhotoItem } from './ErrorPhotoItem'
import './MediaCardBody.css'
import { PhotoItem } from './PhotoItem'

export interface MediaItemProps {
  card: ContentCard
  maxWidth?: number
  onLoad?(): void
}

/** How a type of card shows its media. */
export interface MediaItem {
  Item: ComponentType<MediaItemProps>
  needsNoCaption?: boolean
  /** The media already shows the card's title. */
  hasTitle?: boolean
}

interface MediaCardBodyProps extends MediaItemProps {
  media?: MediaItem
}

/** The picture, link, file or video of a card, with its title. */
export function MediaCardBody({ card, media = { Item: ErrorPhotoItem }, maxWidth, onLoad }: MediaCardBodyProps) {
  const { Item, needsNoCaption } = media
  useLoadNotification(onLoad, Item !== PhotoItem)
  return (
    <div className="mc-media-post-wrapper">
      <Item card={card} maxWidth={maxWidth} onLoad={onLoad} />
      {!needsNoCaption && <MediaTextContainer card={card} />}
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
