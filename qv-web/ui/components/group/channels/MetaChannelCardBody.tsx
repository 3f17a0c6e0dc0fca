import { FilterType } from 'qv-core/graphql/generated/schemaTypes'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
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
import type { Chapter } from '../../shelf/libraryCards'
import './MetaChannelCardBody.css'

/** Several channels on one card: a row of badges, and the posts of the chosen one. */
export default function MetaChannelCardBody({ card, isLast }: CardBodyProps) {
  const channels = (card.aliases ?? []).filter((alias) => alias !== null).filter(isAliasItem)
  const [chosenUrl, setChosenUrl] = useState(channels[0]?.url)
  const chosen = channels.find(({ url }) => url === chosenUrl) ?? channels[0]
  const channel = chosen?.item
  return (
    <section className="meta-channel">
      <header>
        <HorizontalScrollMenu>
          {channels.map(({ url, title, item }) => (
            <BadgeTag
              key={url}
              text={item?.shortTitle || item?.title || title || ''}
              value={url === chosen?.url}
              onChange={() => setChosenUrl(url)}
            />
          ))}
        </HorizontalScrollMenu>
        {card.loggedInUserCanEdit && <EditChannelMenu channels={channels} />}
      </header>
      {channel && <ChapterBodyHeader chapter={channel as unknown as Chapter} feedUrl={chosen.url} />}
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

function EditChannelMenu({ channels }: { channels: readonly AliasOf<'AliasItem'>[] }) {
  const { t } = useTranslation()
  const { newModal, closeModal } = useModal()
  const edit = t('common:global.verbs.edit', 'Edit')
  const menuList = channels.map(({ url, title, item }, index) => ({
    id: index,
    iconKey: 'Edit',
    title: `${edit} ${item?.title || title} Channel`,
    onClick: () => newModal(<UpdateCardContainer card={{ url }} close={closeModal} />, undefined, FULL_SCREEN),
  }))
  return (
    <DropdownMenu menuList={menuList} buttonClass="button button-quiet icon-button" ariaLabel={edit}>
      <PencilIcon />
    </DropdownMenu>
  )
}
