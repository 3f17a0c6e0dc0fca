import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { ChevronRightIcon } from '../../dsc/icons'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { Row, RowButton } from '../../dsc/list/Row'
import { ComposerFrame } from '../composer/ComposerFrame'
import { NewPostContainer } from '../composer/screens'
import type { PostboxChannel } from './postboxChannels'

interface PromptChannelSelectorProps {
  channels: readonly PostboxChannel[]
  title?: string | null
  close(): void
}

/** Lets the user choose a channel and post there, then returns to the list of channels. */
export function PromptChannelSelector({ channels, title, close }: PromptChannelSelectorProps) {
  const { t } = useTranslation()
  const [chosen, setChosen] = useState<PostboxChannel>()
  if (chosen) {
    const leave = () => setChosen((current) => (current === chosen ? undefined : current))
    return <NewPostContainer {...chosen} showConfirmation closeModal={leave} />
  }

  const shareSomething = t('common:imports.qvWeb.ui.components.content.newPost.newPostContainer.share_something', 'Share Something')
  return (
    <ComposerFrame title={title || shareSomething} action={<Button onClick={close}>{t('common:global.done', 'Done')}</Button>}>
      <ol>
        {channels.map((channel) => (
          <Row
            key={channel.feedUrl}
            element="li"
            avatar={{ picture: getDefaultCoverImage(channel.chapter.title), isPerson: false }}
            end={<ChevronRightIcon />}
          >
            <RowButton onClick={() => setChosen({ ...channel })}>{channel.prompt || shareSomething}</RowButton>
            <p>From {channel.chapter.title}</p>
          </Row>
        ))}
      </ol>
    </ComposerFrame>
  )
}
