import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { getBackgroundImageSet } from '../../dsc/image/backgroundImageSet'
import { ImageSetBackground } from '../../dsc/image/ImageSetBackground'
import { Row, RowLink } from '../../dsc/list/Row'
import { shorten } from '../card/cardRow'
import { CARD_POSTBOX } from '../card/cardTypes'
import { getPostTypeLabel } from '../card/postTypeLabel'
import { CardTypeDisc, ContentThumbnail } from './ContentThumbnail'
import { HitDate } from './HitDate'
import type { EntityOf } from './searchHits'
import { getCardLocation, showsAuthor } from './searchRows'
import { usePlainText } from './usePlainText'

const BODY_LENGTH = 120

interface ContentProps {
  entity: EntityOf<'ContentCard'>
}

export function SearchContentResult({ entity }: ContentProps) {
  const { t } = useTranslation()
  const toPlainText = usePlainText()
  const { url, title, body, media, author, date } = entity
  const label = getPostTypeLabel(entity, t)
  const excerpt = shorten(toPlainText(body), BODY_LENGTH)
  const location = getCardLocation(entity)
  return (
    <Row picture={<ContentThumbnail card={entity} />} end={media?.thumb && <Media picture={media.thumb} />}>
      <RowLink to={`/c/${url}`}>{title || excerpt || label}</RowLink>
      <p>
        {label}
        {location && (
          <>
            {' in '}
            <Link to={location.to}>{location.title}</Link>
          </>
        )}
      </p>
      {author && showsAuthor(entity) && (
        <p>
          <Link to={`/u/${author._id}`}>{author.profile?.full_name}</Link>
          {' • '}
          <HitDate date={date?.last_update} />
        </p>
      )}
      {title && excerpt && <p dir="auto">{excerpt}</p>}
    </Row>
  )
}

function Media({ picture }: { picture: string }) {
  const [src, srcSet] = getBackgroundImageSet(picture, 80)
  return <ImageSetBackground className="search-hit-media" src={src} srcSet={srcSet} />
}

/** A channel that was found by its prompt. */
export function SearchPromptResult({ entity }: ContentProps) {
  const toPlainText = usePlainText()
  const { prompt, title, reference } = entity
  return (
    <Row picture={<CardTypeDisc type={CARD_POSTBOX} />}>
      <RowLink to={reference?.href ?? '#'}>{toPlainText(prompt)}</RowLink>
      <p>
        Prompt in <strong>{title}</strong>
      </p>
    </Row>
  )
}
