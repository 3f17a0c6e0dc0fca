import type { ContentCard } from '../contentCard'
import { GROUP_BLOCKS } from './groupBlocks'

/** A block of the group to which the card belongs, such as its speakers. */
export default function DynamicCard({ card }: { card: ContentCard }) {
  const Block = GROUP_BLOCKS[card.subtype ?? '']
  return Block ? <Block groupId={card.reference?.groupSource?._id ?? ''} /> : null
}
