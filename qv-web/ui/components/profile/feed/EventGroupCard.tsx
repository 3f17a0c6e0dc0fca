import '../../card/bodies/CoverCard.css'
import '../../card/ContentCardView.css'
import { EventGroupCardInfo, EventImageWithMetadata } from '../../event/EventGroupSummary'
import type { Group } from '../../group/group'

/** An event in a list. */
export const EventGroupCard = ({ group }: { group: Group }) => (
  <div className="content-card-wrapper">
    <article className="content-card-container">
      <EventImageWithMetadata group={group} />
      <div className="cover-card-text">
        <EventGroupCardInfo group={group} />
      </div>
    </article>
  </div>
)
