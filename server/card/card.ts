import type { CardEngagementType } from 'qv-core/graphql/generated/schemaTypes'
import { getCardFacts, getCardTypesWith } from 'qv-core/rules/cardFacts'
import { ensure } from '../errors'
import { canEditCard, canViewCard, cardAccess, cardPath, postOf, type Viewer } from '../permissions'
import { type CardRecord, cards } from '../store/records'

/** The card as the viewer may know it: whole, or by its address alone; of a private place its name and pictures as well. */
export function redactCard(viewer: Viewer, card: CardRecord | undefined): CardRecord | null {
  if (!card) return null
  const sight = cardAccess(viewer, card)
  if (sight === 'full') return card
  const { _id, url, vs, type, subtype, parent, shelf, group, library_settings } = card
  const withheld = { _id, url, vs, type, subtype, parent, shelf, group, author: null, withheld: true as const }
  if (sight === 'none' || !isContainer(card)) return withheld
  return { ...withheld, title: card.title, media: card.media, library_settings: { protectionLevel: library_settings?.protectionLevel } }
}

/** The cards of a list that the viewer may see whole. */
export const visibleCards = (viewer: Viewer, list: CardRecord[]) => list.filter((card) => canViewCard(viewer, card))

/** Screens name a card by its url, and in links of old by its `_id`. */
export const findCard = (address: string | null | undefined) => cards.first({ url: address ?? '' }) ?? cards.get(address)

export const findCards = (addresses: readonly (string | null | undefined)[] | null | undefined) =>
  (addresses ?? []).map(findCard).filter((card) => card !== undefined)

/** The card at an address, for what everybody may do who sees it. */
export function getCard(viewer: Viewer, address: string | null | undefined): CardRecord {
  const card = findCard(address)
  ensure(card && canViewCard(viewer, card), 'This no longer exists, or you have no access to it.')
  return card
}

/** The card at an address, for what only its editors may do. */
export function getEditableCard(viewer: Viewer, address: string | null | undefined): CardRecord {
  const card = getCard(viewer, address)
  ensure(canEditCard(viewer, card), "You can't change this.")
  return card
}

/** The buttons below the posts of people and groups, until somebody chooses others. */
export const DEFAULT_ENGAGEMENT: CardEngagementType[] = ['heart', 'comment', 'share']

export const CONTAINER_TYPES = getCardTypesWith(({ isContainer }) => isContainer)
export const isContainer = ({ type }: CardRecord) => CONTAINER_TYPES.includes(type)

/** Three people found it out of place: it starts hidden. */
export const isFlagged = ({ flags = 0 }: CardRecord) => flags >= 3

/** Whether what a place holds is news, as the nearest place around it says that says anything. */
export const newsSetting = (place: CardRecord) =>
  cardPath(place)
    .map(({ library_settings }) => library_settings?.displayInNewsfeed)
    .find((setting) => typeof setting === 'boolean')

/** The path at which the client opens the card. */
export function cardHref(card: CardRecord): string {
  const [, above, top] = cardPath(card)
  if (card.type === 'library') return `/library/${card.url}`
  if (card.type === 'shelf') return `/s/${card.url}`
  if (card.type === 'book' && above?.type === 'shelf') return `/s/${above.url}/${card.url}/`
  if (card.type === 'chapter' && above?.type === 'book' && top?.type === 'shelf') return `/s/${top.url}/${above.url}/${card.url}`
  if (card.type === 'chapter' && above && !isContainer(above)) return cardHref(above)
  return `/${getCardFacts(card.type).page ?? 'c'}/${postOf(card).url}`
}
