import { compact } from 'qv-core/utilities/objects'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { IconButton } from '../../dsc/button/IconButton'
import { ArrowLeftIcon } from '../../dsc/icons'
import { Avatar } from '../../dsc/image/Avatar'
import { SmartLink } from '../../dsc/link/SmartLink'
import { Row, RowButton } from '../../dsc/list/Row'
import { MarkdownText } from '../../dsc/markdown/MarkdownText'
import { FullScreenController } from '../../dsc/overlay/FullScreenController'
import { Lightbox } from '../../dsc/overlay/Lightbox'
import { formatEventDateRange, formatEventHours } from '../event/eventDates'
import { BlogContent } from './bodies/BlogContent'
import './CardListViewItem.css'
import { CardTypeIcon } from './CardTypeIcon'
import { ContentCardView, type ContentCardViewProps } from './ContentCardView'
import { getCardRow, getContentUrl, shorten } from './cardRow'
import { CARD_BLOG, CARD_EVENT, CARD_RESEARCH } from './cardTypes'
import type { ContentCard } from './contentCard'
import { useLoadNotification } from './useLoadNotification'

interface CardListViewItemProps
  extends Pick<ContentCardViewProps, 'card' | 'chapterSettings' | 'voteSettings' | 'externalLinkTypes' | 'onLoad'> {
  displaySocialHeader: boolean
}

/** A card as a row of a list. */
export default function CardListViewItem(props: CardListViewItemProps) {
  const { card, displaySocialHeader, externalLinkTypes, onLoad } = props
  const [isOpen, setIsOpen] = useState(false)
  useLoadNotification(onLoad)

  const row = { card, displaySocialHeader }
  if (externalLinkTypes?.includes(card.type ?? '')) return <CardListViewRow {...row} titleLength={30} />
  const Opened = card.type === CARD_BLOG ? OpenedArticle : OpenedCard
  return (
    <>
      <CardListViewRow {...row} open={() => setIsOpen(true)} />
      <Opened {...props} isOpen={isOpen} close={() => setIsOpen(false)} />
    </>
  )
}

interface RowProps {
  card: ContentCard
  displaySocialHeader: boolean
  titleLength?: number
  /** Opens the card. If missing, the row links directly to the card's content. */
  open?(): void
}

function CardListViewRow({ card, displaySocialHeader, titleLength = Number.POSITIVE_INFINITY, open }: RowProps) {
  const { t } = useTranslation()
  const { title, text, date, picture } = getCardRow(card, displaySocialHeader, t)
  const name = title ? shorten(title, titleLength) : <MarkdownText text={text} />
  const isArticle = card.type === CARD_BLOG
  const author = displaySocialHeader && (
    <>
      <AuthorName card={card} /> | {date}
    </>
  )
  return (
    <Row
      className="card-row"
      picture={
        <span className="card-row-picture">
          <Avatar isPerson={false} size={64} name={card.author?.profile?.full_name} picture={picture} />
          <CardTypeIcon type={card.type} />
        </span>
      }
    >
      {!isArticle && author && <p>{author}</p>}
      {open ? (
        <RowButton onClick={open}>{name}</RowButton>
      ) : (
        <SmartLink className="row-name row-press" to={getContentUrl(card)}>
          {name}
        </SmartLink>
      )}
      {isArticle && <p>By {author || <b>Anonymous</b>}</p>}
      <CardListViewMetaInfo card={card} />
    </Row>
  )
}

function AuthorName({ card: { author } }: { card: ContentCard }) {
  return author ? <Link to={`/u/${author._id}`}>{author.profile?.full_name}</Link> : 'Anonymous'
}

function CardListViewMetaInfo({ card }: { card: ContentCard }) {
  if (card.type === CARD_RESEARCH) {
    const { publicationType, journalName } = card.meta?.research ?? {}
    return <p>{compact([publicationType, journalName && `Published in ${journalName}`]).join(' | ')}</p>
  }
  if (card.type !== CARD_EVENT || !card.eventOverviewDetails) return null
  const { dates, eventLocationSettings } = card.eventOverviewDetails
  const address = eventLocationSettings?.venue?.location?.formatted_address
  const time = dates?.[0] && compact([formatEventDateRange(dates[0]), formatEventHours(card.eventOverviewDetails)]).join(' | ')
  return (
    <>
      {card.author && (
        <p>
          Hosted by <AuthorName card={card} />
        </p>
      )}
      {time && <p>{time}</p>}
      {address && <p>{address}</p>}
    </>
  )
}

interface OpenedProps extends CardListViewItemProps {
  isOpen: boolean
  close(): void
}

/** An opened article shows its full text instead of its cover. */
const OpenedArticle = ({ card, displaySocialHeader, chapterSettings, voteSettings, isOpen, close }: OpenedProps) => (
  <FullScreenController open={isOpen} setOpen={close} title={card.title}>
    {isOpen && (
      <>
        <BlogContent card={card} displaySocialHeader={displaySocialHeader} />
        <ContentCardView {...{ card, chapterSettings, voteSettings }} viewType="fullview" hideContent />
      </>
    )}
  </FullScreenController>
)

function OpenedCard({ card, chapterSettings, voteSettings, isOpen, close }: OpenedProps) {
  const { t } = useTranslation()
  const back = t('common:return_to_feed', 'Return to Feed')
  return (
    <Lightbox isMounted={isOpen} close={close} extraModalBodyClass="card-opened">
      <header className="card-opened-header">
        <IconButton label={back} onClick={close}>
          <ArrowLeftIcon />
        </IconButton>
        <button type="button" onClick={close}>
          {back}
        </button>
      </header>
      <ContentCardView {...{ card, chapterSettings, voteSettings }} viewType="fullview" />
    </Lightbox>
  )
}
