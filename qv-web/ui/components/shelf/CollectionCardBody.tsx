import type { DocumentNode } from 'graphql'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import type { MenuItem } from '../../dsc/menu/menuItem'
import { FULL_SCREEN } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { CARD_BOOK, CARD_LIBRARY, CARD_SHELF } from '../card/cardTypes'
import type { ContentCard } from '../card/contentCard'
import { useCardActions } from '../card/menu/useCardActions'
import './CollectionCardBody.css'
import { type CollectionCard, CollectionCardHeader } from './CollectionCardHeader'
import { CreateShelf } from './CreateShelf'
import { constructUrl } from './libraryCards'
import { ShelfBrowse } from './ShelfBrowse'
import { LibraryForm } from './screens'
import { useFollowCard } from './useFollowCard'

interface CollectionCardBodyProps {
  card: CollectionCard
  /** The page's query, refetched after a shelf was added. */
  activeQuery: { query: DocumentNode }
  /** Show a field to add a shelf. */
  shelfCreation?: boolean
  /** Show the card's contents. */
  browseEnable?: boolean
}

/** A library, shelf or book with its menu and contents. */
export function CollectionCardBody({ card, activeQuery, shelfCreation, browseEnable }: CollectionCardBodyProps) {
  return (
    <section className="collection-card">
      <CollectionCardHeader card={card} />
      <CollectionMenu card={card} />
      {shelfCreation && <CreateShelf card={card} activeQuery={activeQuery} />}
      {browseEnable && (
        <ShelfBrowse
          items={(card.children ?? []).map(({ _id, title, type, url, media, routeUrl }) => ({
            key: _id,
            title,
            picture: media?.thumb,
            url: type === CARD_SHELF ? constructUrl(url) : (routeUrl ?? ''),
          }))}
        />
      )}
    </section>
  )
}

function CollectionMenu({ card }: { card: CollectionCard }) {
  const { newModal } = useModal()
  const { report } = useCardActions(card as unknown as ContentCard, {})
  const { follow, unfollow } = useFollowCard(card)

  const subscription = card.loggedInUserFollows
    ? { id: 'unsubscribe', title: 'Unsubscribe', onClick: unfollow }
    : { id: 'subscribe', title: 'Subscribe', onClick: follow }
  const edit = {
    id: 'edit',
    title: 'Edit',
    onClick: () => newModal(({ close }) => <LibraryForm card={card} close={close} />, { widen: true }, FULL_SCREEN),
  }
  const entries: Record<string, MenuItem[]> = { [CARD_SHELF]: [subscription], [CARD_BOOK]: [subscription], [CARD_LIBRARY]: [edit] }
  const flag = { id: 'report', title: 'Report', onClick: report }
  return <DropdownMenu menuList={[...(entries[card.type ?? ''] ?? []), ...(card.type === CARD_LIBRARY ? [] : [flag])]} />
}
