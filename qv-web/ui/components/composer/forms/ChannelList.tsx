import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { DragHandle } from '../../../dsc/drag/DragHandle'
import { moveItem } from '../../../dsc/drag/moveItem'
import { useDragRow } from '../../../dsc/drag/useDragRow'
import { TrashIcon } from '../../../dsc/icons'
import { SearchBoxCards } from '../../../dsc/select/SearchBoxCards'
import { CARD_CHAPTER } from '../../card/cardTypes'
import './ChannelList.css'

/** One of the channels that stand side by side on a card. */
export interface Channel {
  url: string
  name: string
}

interface ChannelListProps {
  channels: readonly Channel[]
  onChange(channels: Channel[]): void
}

/** Finds channels and puts them in order. */
export function ChannelList({ channels, onChange }: ChannelListProps) {
  const { t } = useTranslation()
  return (
    <div className="channel-list">
      <ol>
        {channels.map((channel) => (
          <DraggablePrompt
            key={channel.url}
            channel={channel}
            canMove={channels.length > 1}
            takePlace={(moved) => onChange(moveItem(channels, moved, channel))}
            remove={() => onChange(channels.filter((each) => each !== channel))}
          />
        ))}
      </ol>
      <SearchBoxCards
        // Empty again after a choice.
        key={channels.length}
        type="cards"
        types={[CARD_CHAPTER]}
        disableRenderChildren
        isOffered={({ url }) => channels.every((channel) => channel.url !== url)}
        renderNoResults
        fullWidth
        placeholderText={t('common:search_channels', 'Search Channels')}
        onSelect={({ url, title }) => onChange([...channels, { url: url ?? '', name: title ?? '' }])}
      />
    </div>
  )
}

interface DraggablePromptProps {
  channel: Channel
  canMove: boolean
  /** Another row was let go on this one. */
  takePlace(moved: Channel): void
  remove(): void
}

function DraggablePrompt({ channel, canMove, takePlace, remove }: DraggablePromptProps) {
  const { t } = useTranslation()
  const { row, state, handle } = useDragRow<Channel, HTMLLIElement>(channel, takePlace)
  return (
    <li ref={row} data-drag={state}>
      {canMove && <DragHandle name={channel.name} {...handle} />}
      <strong>{channel.name}</strong>
      <IconButton label={t('common:remove_channel', { defaultValue: 'Remove {{name}}', name: channel.name })} onClick={remove}>
        <TrashIcon size={18} />
      </IconButton>
    </li>
  )
}
