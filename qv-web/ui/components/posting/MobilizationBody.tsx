import type { CardBodyProps } from '../card/cardKinds'
import { PledgeItemsList } from '../pledge/screens'
import PostingCard from './PostingCard'

/** What a post asks people to do: apply for a position, or keep a pledge. */
export default function MobilizationBody({ card }: Pick<CardBodyProps, 'card'>) {
  const { mobilizationSettings } = card
  if (!mobilizationSettings) return <p className="card-notice">No Mobilization Found.</p>
  return mobilizationSettings.efforts?.map((effort) => {
    if (effort?.type === 'TASK') return <p key="task">Task</p>
    if (!effort?.card) return null
    const { _id } = effort.card
    return effort.type === 'POSTING' ? (
      <PostingCard key={_id} posting={effort.card} mobilizationCard={card} />
    ) : (
      <PledgeItemsList key={_id} card={effort.card} />
    )
  })
}
