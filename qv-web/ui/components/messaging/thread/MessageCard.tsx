import { isEmptyCard } from 'qv-core/utilities/objects'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { CARD_DOCUMENT, CARD_IMAGE } from '../../card/cardTypes'
import type { ContentCard } from '../../card/contentCard'
import { PrivateContentWall } from '../../card/PrivateContentWall'
import { ContentCardView } from '../../card/screens'
import './MessageCard.css'

interface MessageCardProps {
  card: ContentCard
  /** Shown as a row, as above the message field. */
  isRow?: boolean
}

/** The image, document or card attached to a message. */
export function MessageCard({ card, isRow = card.type === CARD_DOCUMENT }: MessageCardProps) {
  const { t } = useTranslation()
  if (isEmptyCard(card)) {
    return (
      <div className="message-card">
        <PrivateContentWall card={card} />
      </div>
    )
  }
  const isShared = card.type !== CARD_IMAGE && card.type !== CARD_DOCUMENT
  return (
    <div className={`message-card ${isShared ? '' : 'message-file'}`.trimEnd()}>
      <ContentCardView
        card={card}
        viewType={isRow ? 'listview' : 'fullview'}
        voteSettings="none"
        externalLinkTypes={[CARD_DOCUMENT]}
        showReferenceHeader={isShared && !isRow}
        showBookmark={false}
        hideTopRightDropdown
        hideTags
        maxWidth={400}
      />
      {isShared && !isRow && (
        <Link to={`/c/${card.url}`} className="message-card-link">
          {t('common:imports.qvWeb.ui.components.messaging.thread.threadMessage.view_card', 'View Card')}
        </Link>
      )}
    </div>
  )
}
