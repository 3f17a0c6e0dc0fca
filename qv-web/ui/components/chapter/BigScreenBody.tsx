import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { MoreIcon } from '../../dsc/icons'
import { Avatar } from '../../dsc/image/Avatar'
import { MarkdownText } from '../../dsc/markdown/MarkdownText'
import { MediaCardBody } from '../card/bodies/MediaCardBody'
import { getCardKind } from '../card/cardKinds'
import type { ChapterSettings, ContentCard } from '../card/contentCard'
import './BigScreenBody.css'

interface BigScreenBodyProps {
  post: ContentCard
  /** Settings of the channel, if the post was loaded without them. */
  chapterSettings?: ChapterSettings | null
  rank?: number
  /** For a large screen, such as a projector. */
  bigScreenView?: boolean
}

/** A post on a leaderboard. */
export function BigScreenBody({ post, chapterSettings, rank, bigScreenView = false }: BigScreenBodyProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.leaderboard.bigScreenBody' })
  const [isHidden, setIsHidden] = useState(post.defaultHidden === true)
  const { media } = getCardKind(post)
  const score = post.ratings_sentiment_score ?? 0
  const speaker = post.author?.roles?.isSpeakerOf && <span className="rank-speaker">{t('speaker', 'Speaker')}</span>

  return (
    <article className={`leaderboard-item ${bigScreenView ? 'big-screen' : ''}`}>
      <header>
        <strong className="rank-label">{rank ?? '?'}</strong>
        <PostAuthor post={post} chapterSettings={chapterSettings} />
        {!bigScreenView && speaker}
        {score > 0 && <span className="rank-score">+{score}</span>}
      </header>
      {isHidden ? (
        <p className="rank-flagged">
          <em>{t('flagged_content_moderation', 'This has been reported and is hidden.')}</em>
          <button type="button" className="dropdown-dots" aria-label={t('show', 'Show it')} onClick={() => setIsHidden(false)}>
            <MoreIcon />
          </button>
        </p>
      ) : (
        <>
          {post.title && !media?.hasTitle && <h3 dir="auto">{post.title}</h3>}
          {post.body && <MarkdownText text={post.body} />}
          {media && <MediaCardBody card={post} media={media} />}
        </>
      )}
      {bigScreenView && speaker}
    </article>
  )
}

type PostAuthorProps = Pick<BigScreenBodyProps, 'post' | 'chapterSettings'>

/** The author's name is only shown if the channel always shows authors and the post isn't anonymous. */
function PostAuthor({ post: { author, library_settings, reference }, chapterSettings }: PostAuthorProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.leaderboard.bigScreenBody' })
  const name = author?.profile?.full_name
  const anonymous = t('anonymous', 'Anonymous')
  const settings = reference?.chapterSource?.library_settings ?? chapterSettings
  const isNamed = settings?.displaySocialHeaders === true && library_settings?.displaySocialHeaders !== false
  if (!isNamed) return <span className="rank-author">{anonymous}</span>
  const content = (
    <>
      <Avatar name={name} picture={author?.profile?.picture} size={36} />
      {name || anonymous}
    </>
  )
  return author ? (
    <Link className="rank-author" to={`/u/${author._id}`}>
      {content}
    </Link>
  ) : (
    <span className="rank-author">{content}</span>
  )
}
