import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Avatar } from '../../../dsc/image/Avatar'
import { CommunityLink } from '../../../dsc/link/CommunityLink'
import { MarkdownText } from '../../../dsc/markdown/MarkdownText'
import { CardTitle } from '../CardTitle'
import type { CardBodyProps } from '../cardKinds'
import { getCardText } from '../cardText'
import type { ContentCard } from '../contentCard'
import { CardAge } from '../footer/CardAge'
import { useLoadNotification } from '../useLoadNotification'
import { LongText } from './LongText'
import './MediaCardSource.css'

/** The author, title and text of a card. */
export function MediaCardSource({ card, chapterSettings, displaySocialHeader, onLoad }: CardBodyProps) {
  const { title, body } = getCardText(card, chapterSettings)
  useLoadNotification(onLoad)

  if (!displaySocialHeader && !title && !body) return null
  return (
    <div className="mc-source-post-wrapper">
      {displaySocialHeader && <AuthorLine card={card} />}
      {title && <CardTitle className="mc-source-title">{title}</CardTitle>}
      {body && <CardText text={body} />}
    </div>
  )
}

function AuthorLine({ card }: { card: ContentCard }) {
  const { t } = useTranslation()
  const { author, date } = card
  if (!author) {
    const anonymous = t('common:imports.qvWeb.ui.components.card.mediaCard.mediaCardSource.mediaCardSource.no_user_exists', 'Anonymous')
    return (
      <Author picture={<Avatar />} date={date}>
        <em className="media-card-author">{anonymous}</em>
      </Author>
    )
  }
  const { _id, type, profile, roles } = author
  const link = `/u/${_id}`
  const picture = (
    <CommunityLink to={link} tabIndex={-1} aria-hidden="true">
      <Avatar name={profile?.full_name} picture={profile?.picture} isPerson={type !== 'group'} />
    </CommunityLink>
  )
  return (
    <Author picture={picture} date={date}>
      <CommunityLink to={link} className="media-card-author">
        {profile?.full_name}
      </CommunityLink>
      {roles?.isSpeakerOf && <span className="speaker-tag">Speaker</span>}
    </Author>
  )
}

interface AuthorProps extends Pick<ContentCard, 'date'> {
  picture: ReactNode
  children: ReactNode
}

const Author = ({ picture, date, children }: AuthorProps) => (
  <div className="mc-source-container">
    {picture}
    <div className="mc-source-info-container">
      <div>{children}</div>
      <CardAge date={date} />
    </div>
  </div>
)

const CardText = ({ text }: { text: string }) => (
  <div className="card-text" dir="auto">
    <LongText text={text}>{(shown) => <MarkdownText text={shown} />}</LongText>
  </div>
)
