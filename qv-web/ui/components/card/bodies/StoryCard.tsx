import type { CardBodyProps } from '../cardKinds'
import type { ContentCard } from '../contentCard'
import { MediaCardSource } from './MediaCardSource'
import { StoryPlayer } from './StoryPlayer'

/** The URLs of a story's pictures, in order. */
export const getStoryPictures = ({ aliases }: Pick<ContentCard, 'aliases'>) =>
  (aliases ?? []).flatMap((alias) => ('url' in alias && alias.url ? [alias.url] : []))

export default function StoryCard({ card, chapterSettings }: CardBodyProps) {
  const pictures = getStoryPictures(card)
  return (
    <>
      <MediaCardSource card={card} chapterSettings={chapterSettings} displaySocialHeader={false} />
      {pictures.length > 0 && <StoryPlayer pictures={pictures} />}
    </>
  )
}
