import { FilterType } from 'qv-core/graphql/generated/schemaTypes'
import { createContext, use, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ButtonLink } from '../../../dsc/button/Button'
import { PencilIcon } from '../../../dsc/icons'
import { BadgeTag } from '../../../dsc/input/BadgeTag'
import { DropdownMenu } from '../../../dsc/menu/DropdownMenu'
import { FULL_SCREEN } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { HorizontalScrollMenu } from '../../../dsc/pager/HorizontalScrollMenu'
import type { CardBodyProps } from '../../card/cardKinds'
import { type AliasOf, isAliasItem } from '../../card/contentCard'
import { UpdateCardContainer } from '../../card/screens'
import { ChapterBodyHeader } from '../../chapter/ChapterBodyHeader'
import { ChapterFeed } from '../../chapter/ChapterFeed'
import { ErrorBoundary } from '../../generic/ErrorBoundary'
import './MetaChannelCardBody.css'

type Channel = AliasOf<'AliasItem'>

const nameOf = ({ title, item }: Channel) => item?.shortTitle || item?.title || title || ''

// Whether the card is shown inside another one of its kind. Two cards in each other's channels would otherwise nest endlessly.
const WithinChannel = createContext(false)

/** A card that shows several channels. Inside another card of its kind, it only shows links to them. */
export default function MetaChannelCardBody(props: CardBodyProps) {
  const isWithinChannel = use(WithinChannel)
  const channels = (props.card.aliases ?? []).filter((alias) => alias !== null).filter(isAliasItem)
  if (isWithinChannel) return <ChannelLinks channels={channels} />
  return (
    <WithinChannel value>
      <Channels {...props} channels={channels} />
    </WithinChannel>
  )
}

const ChannelLinks = ({ channels }: { channels: readonly Channel[] }) => (
  <ul className="meta-channel-links">
    {channels.map((channel) => (
      <li key={channel.url}>
        <ButtonLink variant="secondary" size="small" to={channel.item?.reference?.href ?? `/c/${channel.url}`}>
          {nameOf(channel)}
        </ButtonLink>
      </li>
    ))}
  </ul>
)

/** The names of the channels in a row, and the posts of the selected one. */
function Channels({ card, isLast, channels }: CardBodyProps & { channels: readonly Channel[] }) {
  const [chosenUrl, setChosenUrl] = useState(channels[0]?.url)
  const chosen = channels.find(({ url }) => url === chosenUrl) ?? channels[0]
  const channel = chosen?.item
  return (
    <section className="meta-channel">
      <header>
        <HorizontalScrollMenu>
          {channels.map((each) => (
            <BadgeTag key={each.url} text={nameOf(each)} value={each.url === chosen?.url} onChange={() => setChosenUrl(each.url)} />
          ))}
        </HorizontalScrollMenu>
        {card.loggedInUserCanEdit && <EditChannelMenu channels={channels} />}
      </header>
      {channel && <ChapterBodyHeader chapter={channel} feedUrl={chosen.url} showConfirmation />}
      {chosen && (
        <ErrorBoundary key={chosen.url}>
          <ChapterFeed
            currentTerminalUrl={chosen.url}
            sortType={FilterType.Live}
            chapterSettings={channel?.library_settings}
            manualFetchMore={!isLast}
          />
        </ErrorBoundary>
      )}
    </section>
  )
}

function EditChannelMenu({ channels }: { channels: readonly Channel[] }) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const edit = t('common:global.verbs.edit', 'Edit')
  const menuList = channels.map(({ url, title, item }, index) => ({
    id: index,
    iconKey: 'Edit',
    title: `${edit} ${item?.title || title} Channel`,
    onClick: () => newModal(({ close }) => <UpdateCardContainer card={{ url }} close={close} />, undefined, FULL_SCREEN),
  }))
  return (
    <DropdownMenu menuList={menuList} buttonClass="button button-quiet icon-button" ariaLabel={edit}>
      <PencilIcon />
    </DropdownMenu>
  )
}
