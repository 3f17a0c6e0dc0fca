import type { AliasItemInput } from 'qv-core/graphql/generated/schemaTypes'
import { compact } from 'qv-core/utilities/objects'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { DragHandle } from '../../../dsc/drag/DragHandle'
import { moveItem } from '../../../dsc/drag/moveItem'
import { useDragRow } from '../../../dsc/drag/useDragRow'
import { TrashIcon } from '../../../dsc/icons'
import { TextField } from '../../../dsc/input/TextField'
import type { SearchSource } from '../../../dsc/select/describeSearchSource'
import { SearchBoxCards } from '../../../dsc/select/SearchBoxCards'
import { CARD_BOOK, CARD_CHAPTER } from '../../card/cardTypes'
import { useCardValues } from '../../editing/useCardValues'
import './ChannelList.css'

/** A channel on a card. `title` is what the card calls the channel or, on a postbox, the prompt for posts. */
interface Channel extends AliasItemInput {
  item?: Pick<SearchSource, 'title' | 'prompt' | 'reference'> | null
}

/** The name of the channel's group or else its book, as many channels have the same name. */
function getContainerName({ item }: Channel) {
  const { groupSource, bookSource } = item?.reference ?? {}
  return (groupSource ?? bookSource?.reference?.groupSource)?.profile?.full_name ?? bookSource?.title
}

/** A postbox with a single prompt uses it as its title. */
function getPostboxTitle(channels: readonly Channel[], title: string | null | undefined) {
  const prompt = channels[0]?.title || channels[0]?.item?.prompt
  return channels.length === 1 ? prompt : title || prompt
}

interface ChannelListProps {
  placeholder: string
  /** Whether each channel has a prompt. */
  isPostbox?: boolean
}

/** Selects and orders the channels of a card. */
export function ChannelList({ placeholder, isPostbox }: ChannelListProps) {
  const { state, handleUpdateState } = useCardValues()
  const channels: Channel[] = state.aliases ?? []
  const change = (aliases: Channel[]) =>
    handleUpdateState(({ title }) => (isPostbox ? { aliases, title: getPostboxTitle(aliases, title) } : { aliases }))
  return (
    <div className="channel-list">
      <ol>
        {channels.map((channel) => (
          <ChannelRow
            key={channel.url}
            channel={channel}
            canMove={channels.length > 1}
            insertBefore={(moved) => change(moveItem(channels, moved, channel))}
            changeTitle={isPostbox && ((title) => change(channels.map((each) => (each === channel ? { ...each, title } : each))))}
            remove={() => change(channels.filter((each) => each !== channel))}
          />
        ))}
      </ol>
      <SearchBoxCards
        // Resets the search after a selection.
        key={channels.length}
        type="cards"
        types={[CARD_CHAPTER, CARD_BOOK]}
        childrenTypes={[CARD_CHAPTER]}
        getChildren={10}
        showEmpty
        isSelectable={({ type, url }) => type === CARD_CHAPTER && channels.every((channel) => channel.url !== url)}
        renderNoResults
        fullWidth
        placeholderText={placeholder}
        onSelect={(item) => change([...channels, { url: item.url, type: CARD_CHAPTER, item }])}
      />
    </div>
  )
}

interface ChannelRowProps {
  channel: Channel
  canMove: boolean
  /** Called when another row is dropped on this one. */
  insertBefore(moved: Channel): void
  /** Only set for channels with a prompt. */
  changeTitle?: false | ((text: string) => void)
  remove(): void
}

function ChannelRow({ channel, canMove, insertBefore, changeTitle, remove }: ChannelRowProps) {
  const { t } = useTranslation()
  const { row, state, handle } = useDragRow<Channel, HTMLLIElement>(channel, insertBefore)
  const { title, item } = channel
  const name = item?.title || title || ''
  const containerName = getContainerName(channel)
  return (
    <li ref={row} data-drag={state}>
      {canMove && <DragHandle name={name} {...handle} />}
      {changeTitle ? (
        <TextField
          name="prompt"
          label={compact([name, containerName]).join(' · ')}
          maxLength={256}
          autoComplete="off"
          placeholder={
            item?.prompt || t('common:imports.qvWeb.ui.components.content.newPost.newPostContainer.share_something', 'Share Something')
          }
          value={title ?? ''}
          onChange={changeTitle}
        />
      ) : (
        <p>
          <strong>{name}</strong>
          {containerName && <small>{containerName}</small>}
        </p>
      )}
      <IconButton label={t('common:remove_channel', { defaultValue: 'Remove {{name}}', name })} onClick={remove}>
        <TrashIcon size={18} />
      </IconButton>
    </li>
  )
}
