import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'
import { getGradientBackgroundStyle } from '../../../dsc/image/gradientBackground'
import type { ContentCard } from '../contentCard'
import { CardAge } from '../footer/CardAge'
import { LongText } from './LongText'
import './QuoteItem.css'

export default function QuoteItem({ card }: { card: ContentCard }) {
  const { body, media, author, date } = card
  return (
    <figure className="mc-media-item quote-item" style={getGradientBackgroundStyle(media?.thumb || getDefaultCoverImage(body), 0.4, 0.65)}>
      <blockquote dir="auto">
        <LongText text={body ?? ''} maxLength={600}>
          {(shown) => shown}
        </LongText>
      </blockquote>
      <figcaption>
        {author?.profile?.full_name}
        <CardAge date={date} />
      </figcaption>
    </figure>
  )
}
