import { LIGHTBOX } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import type { CardBodyProps } from '../card/cardKinds'
import { NewPostBox } from '../composer/NewPostBox'
import { hidesAuthors } from '../composer/postChapter'
import { PostboxPromptButton } from './PostboxPromptButton'
import { PromptChannelSelector } from './PromptChannelSelector'
import { getPostboxChannels } from './postboxChannels'

/** The body of a post box card: lets the viewer post to other channels. */
export default function PostboxBody({ card }: CardBodyProps) {
  const { newModal } = useModal(LIGHTBOX)
  const channels = getPostboxChannels(card)
  const [first] = channels
  if (!first) return null
  if (channels.length === 1) return <NewPostBox {...first} prompt={card.title || first.chapter.prompt} showConfirmation />

  const title = card.title ?? first.prompt
  return (
    <div className="new-post-box">
      <PostboxPromptButton
        defaultPromptText={title}
        isAnonymous={hidesAuthors(first.chapter)}
        numberOfPrompts={channels.length}
        onClick={() => newModal(({ close }) => <PromptChannelSelector channels={channels} title={title} close={close} />)}
      />
    </div>
  )
}
