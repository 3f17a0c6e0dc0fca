import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'
import { SmartLink } from '../../../dsc/link/SmartLink'
import type { EventGroup } from '../EventGroupSummary'
import { type BlockProps, EventBlock } from './EventBlock'

const hasNoSponsors = ({ eventOverviewDetails }: EventGroup) =>
  !eventOverviewDetails?.sponsorSettings?.tiers?.some(({ sponsors }) => sponsors?.length)

/** The event's sponsors by tier, in the order that the organizer gave the tiers. */
export default function EventSponsorsCard({ groupId }: BlockProps) {
  return (
    <EventBlock groupId={groupId} title="Sponsors" editTitle="Edit Sponsors" step="sponsors" isEmpty={hasNoSponsors}>
      {(_group, { sponsorSettings }) => (
        <>
          <p className="event-text">{sponsorSettings?.description}</p>
          {sponsorSettings?.tiers
            ?.filter(({ sponsors }) => sponsors?.length)
            .toSorted((one, other) => (one.order ?? 0) - (other.order ?? 0))
            .map(({ name, sponsors }) => (
              <section key={name} className="sponsor-tier-display">
                <h3>
                  {name} <small>{sponsors?.length === 1 ? '1 Sponsor' : `${sponsors?.length} Sponsors`}</small>
                </h3>
                <div className="sponsors-list-container">
                  {sponsors?.map((sponsor) => (
                    <SmartLink key={`${sponsor.name} ${sponsor.link}`} className="sponsor-display-card" to={sponsor.link}>
                      <img src={sponsor.logo || getDefaultCoverImage(sponsor.name)} alt="" loading="lazy" />
                      <span>{sponsor.name}</span>
                    </SmartLink>
                  ))}
                </div>
              </section>
            ))}
        </>
      )}
    </EventBlock>
  )
}
