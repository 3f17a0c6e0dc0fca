import { Avatar } from '../../dsc/image/Avatar'
import './GroupSummaryFigure.css'

interface GroupSummaryFigureProps {
  title?: string | null
  description?: string | null
  thumbImage?: string | null
}

/** Introduces a survey: the picture, name and description of the group or platform that asks. */
export const GroupSummaryFigure = ({ title, description, thumbImage }: GroupSummaryFigureProps) => (
  <figure className="group-summary">
    <Avatar name={title} picture={thumbImage} size={64} isPerson={false} />
    <figcaption>
      <h4>{title}</h4>
      <p>{description}</p>
    </figcaption>
  </figure>
)
