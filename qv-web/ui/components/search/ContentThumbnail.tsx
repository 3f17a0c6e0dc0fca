import { Avatar } from '../../dsc/image/Avatar'
import { CardTypeIcon } from '../card/CardTypeIcon'
import { CARD_TEXT } from '../card/cardTypes'
import './ContentThumbnail.css'
import type { EntityOf } from './searchHits'

export const CardTypeDisc = ({ type }: { type: string | null | undefined }) => (
  <span className="card-type-disc">
    <CardTypeIcon type={type} size={22} />
  </span>
)

/** Shows the type of a post. For plain texts it shows their channel instead. */
export function ContentThumbnail({ card: { type, reference } }: { card: EntityOf<'ContentCard'> }) {
  const { title, media } = reference?.chapterSource ?? {}
  if (type === CARD_TEXT && title) return <Avatar name={title} picture={media?.icon || media?.thumb} size={44} />
  return <CardTypeDisc type={type} />
}
