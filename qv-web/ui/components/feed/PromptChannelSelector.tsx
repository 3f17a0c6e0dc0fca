import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ChevronRightIcon } from '../../dsc/icons'
import { Avatar } from '../../dsc/image/Avatar'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { ComposerFrame } from '../composer/ComposerFrame'
import './PromptChannelSelector.css'
import { NewPostContainer } from '../composer/screens'
import type { PostboxChannel } from './postboxChannels'

interface PromptChannelSelectorProps {
  channels: readonly PostboxChannel[]
  title?: string | null
  close(): void
}

/** Lets somebody choose where to post, and post there; then he is back and can choose again. */
export function PromptChannelSelector({ channels, title, close }: PromptChannelSelectorProps) {
  const { t } = useTranslation()
  const [chosen, setChosen] = useState<PostboxChannel>()
  if (chosen) {
    const leave = () => setChosen((present) => (present === chosen ? undefined : present))
    return <NewPostContainer {...chosen} showConfirmation closeModal={leave} />
  }

  const shareSomething = t('common:imports.qvWeb.ui.components.content.newPost.newPostContainer.share_something', 'Share Something')
  return (
    <ComposerFrame title={title || shareSomething} close={close}>
      <ol className="multi-prompt-selector">
        {channels.map((channel) => (
          <li key={channel.feedUrl}>
            <button type="button" onClick={() => setChosen({ ...channel })}>
              <Avatar picture={getDefaultCoverImage(channel.chapter.title)} size={48} isPerson={false} />
              <div>
                <h3>{channel.prompt || shareSomething}</h3>
                <p>From {channel.chapter.title}</p>
              </div>
              <ChevronRightIcon />
            </button>
          </li>
        ))}
      </ol>
    </ComposerFrame>
  )
}
