import { useTranslation } from 'react-i18next'
import { IconButton } from '../../dsc/button/IconButton'
import { DragHandle } from '../../dsc/drag/DragHandle'
import { useDragRow } from '../../dsc/drag/useDragRow'
import { TrashIcon } from '../../dsc/icons'
import { SearchBoxCards } from '../../dsc/select/SearchBoxCards'
import { CARD_CHAPTER } from '../card/cardTypes'
import './ChannelList.css'

/** One of the channels that stand side by side on a card. */
export interface Channel {
  url: string
  name: string
}

/** The list with one of its channels laid before another. */
export function moveBefore(channels: readonly Channel[], moved: Channel, next: Channel): Channel[] {
  const others = channels.filter(({ url }) => url !== moved.url)
  return others.toSpliced(
    others.findIndex(({ url }) => url === next.url),
    0,
    moved,
  )
}

interface ChannelListProps {
  channels: readonly Channel[]
  onChange(channels: Channel[]): void
}

/** Finds channels and puts them in order. */
export function ChannelList({ channels, onChange }: ChannelListProps) {
  const { t } = useTranslation()
  const without = ({ url }: Channel) => channels.filter((channel) => channel.url !== url)
  return (
    <div className="channel-list">
      <ol>
        {channels.map((channel) => (
          <ChannelRow
            key={channel.url}
            channel={channel}
            canMove={channels.length > 1}
            takeBefore={(moved) => onChange(moveBefore(channels, moved, channel))}
            remove={() => onChange(without(channel))}
          />
        ))}
      </ol>
      <SearchBoxCards
        type="cards"
        types={[CARD_CHAPTER]}
        disableRenderChildren
        renderNoResults
        fullWidth
        placeholderText={t('common:search_channels', 'Search Channels')}
        onSelect={({ url, title }) => {
          const found = { url: url ?? '', name: title ?? '' }
          onChange([...without(found), found])
        }}
      />
    </div>
  )
}

interface ChannelRowProps {
  channel: Channel
  canMove: boolean
  takeBefore(moved: Channel): void
  remove(): void
}

function ChannelRow({ channel, canMove, takeBefore, remove }: ChannelRowProps) {
  const { t } = useTranslation()
  const { row, state, handle } = useDragRow<Channel, HTMLLIElement>(channel, takeBefore)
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
