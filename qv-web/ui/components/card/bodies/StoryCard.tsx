import type { ContentCard } from '../contentCard'
import { StoryPlayer } from './StoryPlayer'

/** The addresses of a story's pictures, in their order. */
export const getStoryPictures = ({ aliases }: Pick<ContentCard, 'aliases'>) =>
  (aliases ?? []).flatMap((alias) => ('url' in alias && alias.url ? [alias.url] : []))

export default function StoryCard({ card }: { card: ContentCard }) {
  const pictures = getStoryPictures(card)
  return pictures.length > 0 && <StoryPlayer pictures={pictures} />
}
