import { Row, RowLink } from '../../dsc/list/Row'
import { HitDate } from './HitDate'
import type { EntityOf } from './searchHits'
import { getExcerpt } from './searchRows'
import { usePlainText } from './usePlainText'

/** A comment, which opens with its card. */
export function SearchCommentResult({ entity: { stream, creator, commentBody, publish } }: { entity: EntityOf<'Comment'> }) {
  const toPlainText = usePlainText()
  const { full_name, picture } = creator?.profile ?? {}
  const card = toPlainText(stream?.title || stream?.body)
  return (
    <Row avatar={{ name: full_name, picture }}>
      <p>
        Comment on {card && <strong>{getExcerpt(card, 15)}</strong>} {card && '•'} <HitDate date={publish} />
      </p>
      <RowLink to={stream ? `/c/${stream._id}?showComments=${stream._id}` : '#'}>
        {full_name && <strong>{full_name}: </strong>}
        {getExcerpt(toPlainText(commentBody), 40)}
      </RowLink>
    </Row>
  )
}

export function SearchMessageResult({ entity: { thread, author, text, updated } }: { entity: EntityOf<'Message'> }) {
  const toPlainText = usePlainText()
  const { full_name, picture } = author?.profile ?? {}
  const name = thread?.displayName?.trim()
  return (
    <Row avatar={{ name: full_name, picture }}>
      <p>
        {name && <strong>{name} • </strong>}
        <HitDate date={updated} />
      </p>
      <RowLink to={`/messages/${thread?._id}`}>
        <strong>{full_name}: </strong>
        {getExcerpt(toPlainText(text), 50)}
      </RowLink>
    </Row>
  )
}
