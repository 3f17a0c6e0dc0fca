import { Avatar } from '../../dsc/image/Avatar'
import './GroupSummaryFigure.css'

interface GroupSummaryFigureProps {
  title?: string | null
  description?: string | null
  thumbImage?: string | null
}

/** The heading of a list about a group. */
export const GroupSummaryFigure = ({ title, description, thumbImage }: GroupSummaryFigureProps) => (
  <figure className="group-summary">
    <Avatar name={title} picture={thumbImage} size={64} isPerson={false} />
    <figcaption>
      <h4>{title}</h4>
      <p>{description}</p>
    </figcaption>
  </figure>
)
