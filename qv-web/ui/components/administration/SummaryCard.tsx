import type { ContentCardFragment } from 'qv-core/graphql/card/generated/fragments'
import { getDefaultThumbImage } from '../../dsc/image/defaultImages'
import { Row, RowLink } from '../../dsc/list/Row'
import { usePlainText } from '../search/usePlainText'
import './SummaryCard.css'

type Summary = Pick<ContentCardFragment, 'title' | 'body' | 'media'> & { routeUrl?: string | null }

export function SummaryCard({ card: { title, body, media, routeUrl } }: { card: Summary }) {
  const toPlainText = usePlainText()
  return (
    <Row className="summary-card" avatar={{ name: title, picture: media?.thumb || getDefaultThumbImage(title), isPerson: false }}>
      <RowLink to={routeUrl ?? '#'}>{title}</RowLink>
      <p dir="auto">{toPlainText(body)}</p>
    </Row>
  )
}
