import type { CardEngagementType } from 'qv-core/graphql/generated/schemaTypes'
import { getCardFacts, getCardTypesWith } from 'qv-core/rules/cardFacts'
import { ensure } from '../errors'
import { canEditCard, canViewCard, cardAccess, cardPath, postOf, type Viewer } from '../permissions'
import { type CardRecord, cards } from '../store/records'

/** The card as the viewer may see it: complete, or without its content. Private containers keep their title and pictures. */
export function redactCard(viewer: Viewer, card: CardRecord | undefined): CardRecord | null {
  if (!card) return null
  const access = cardAccess(viewer, card)
  if (access === 'full') return card
  const { _id, url, vs, type, subtype, parent, shelf, group, library_settings } = card
  const withheld = { _id, url, vs, type, subtype, parent, shelf, group, author: null, withheld: true as const }
  if (access === 'none' || !isContainer(card)) return withheld
  return { ...withheld, title: card.title, media: card.media, library_settings: { protectionLevel: library_settings?.protectionLevel } }
}

/** Keeps the cards to which the viewer has full access. */
export const visibleCards = (viewer: Viewer, list: CardRecord[]) => list.filter((card) => canViewCard(viewer, card))

/** The client refers to a card by its `url`. Old links contain the `_id` instead. */
export const findCard = (urlOrId: string | null | undefined) => cards.first({ url: urlOrId ?? '' }) ?? cards.get(urlOrId)

export const findCards = (urlsOrIds: readonly (string | null | undefined)[] | null | undefined) =>
  (urlsOrIds ?? []).map(findCard).filter((card) => card !== undefined)

export function getCard(viewer: Viewer, urlOrId: string | null | undefined): CardRecord {
  const card = findCard(urlOrId)
  ensure(card && canViewCard(viewer, card), 'This no longer exists, or you have no access to it.')
  return card
}

export function getEditableCard(viewer: Viewer, urlOrId: string | null | undefined): CardRecord {
  const card = getCard(viewer, urlOrId)
  ensure(canEditCard(viewer, card), "You can't change this.")
  return card
}

/** The buttons below posts in personal feeds and groups by default. */
export const DEFAULT_ENGAGEMENT: CardEngagementType[] = ['heart', 'comment', 'share']

export const CONTAINER_TYPES = getCardTypesWith(({ isContainer }) => isContainer)
export const isContainer = ({ type }: CardRecord) => CONTAINER_TYPES.includes(type)

/** Whether posts in this container appear in newsfeeds. The nearest container that has the setting decides. */
export const newsSetting = (container: CardRecord) =>
  cardPath(container)
    .map(({ library_settings }) => library_settings?.displayInNewsfeed)
    .find((setting) => typeof setting === 'boolean')

export function cardHref(card: CardRecord): string {
  const [, above, top] = cardPath(card)
  if (card.type === 'library') return `/library/${card.url}`
  if (card.type === 'shelf') return `/s/${card.url}`
  if (card.type === 'book' && above?.type === 'shelf') return `/s/${above.url}/${card.url}/`
  if (card.type === 'chapter' && above?.type === 'book' && top?.type === 'shelf') return `/s/${top.url}/${above.url}/${card.url}`
  if (card.type === 'chapter' && above && !isContainer(above)) return cardHref(above)
  return `/${getCardFacts(card.type).page ?? 'c'}/${postOf(card).url}`
}
