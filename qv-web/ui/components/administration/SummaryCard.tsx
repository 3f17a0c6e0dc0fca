import type { ContentCardFragment } from 'qv-core/graphql/card/generated/fragments'
import { Link } from 'react-router'
import { Avatar } from '../../dsc/image/Avatar'
import { getDefaultThumbImage } from '../../dsc/image/defaultImages'
import { usePlainText } from '../search/usePlainText'
import './SummaryCard.css'

type Summary = Pick<ContentCardFragment, 'title' | 'body' | 'media'> & { routeUrl?: string | null }

/** A card in a few lines, leading to its page. */
export function SummaryCard({ card: { title, body, media, routeUrl } }: { card: Summary }) {
  const toPlainText = usePlainText()
  return (
    <Link className="summary-card" to={routeUrl ?? '#'}>
      <Avatar name={title} picture={media?.thumb || getDefaultThumbImage(title)} size={56} isPerson={false} />
      <div>
        <strong dir="auto">{title}</strong>
        <p dir="auto">{toPlainText(body)}</p>
      </div>
    </Link>
  )
}
