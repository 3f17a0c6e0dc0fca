import type { TFunction } from 'i18next'
import { ReferenceType } from 'qv-core/graphql/generated/schemaTypes'
import { compact } from 'qv-core/utilities/objects'
import { CARD_EVENT, CARD_TEXT, SUBTYPE_DISTINCT_EVENTS } from './cardTypes'
import { type CardReference, type ContentCard, getAliasedGroup } from './contentCard'

// Breadcrumbs: where a card was posted, as shown above it and in lists.

/** The shelf of all personal feeds. No location is shown above posts there. */
export const PERSONAL_SHELF = 'system-shelf-personal-books'

type Source = Pick<ContentCard, 'reference' | 'title' | 'type' | 'author' | 'library_settings'>

/** The levels that the reference line may show, from the settings of the card or else of its chapter, book or shelf. */
export function getDisplayReferenceTypes({ reference, library_settings }: Source, showFullReference = false): ReferenceType[] | undefined {
  const { chapterSource, bookSource, shelfSource, librarySource, groupSource } = reference ?? {}
  if (!chapterSource && !bookSource && !shelfSource && !librarySource && !groupSource) return undefined

  const ofChapter = chapterSource?.library_settings?.displayReference
  if (chapterSource?.subtype === SUBTYPE_DISTINCT_EVENTS && ofChapter) return [ReferenceType.Chapter, ReferenceType.Group]

  const defaults = [ReferenceType.Group, ReferenceType.Chapter]
  const ofShelf = shelfSource?.library_settings && [...(shelfSource.library_settings.displayReference ?? defaults), ReferenceType.Group]
  const ofBook = bookSource?.library_settings?.displayReference
  const types = library_settings?.displayReference ?? ofChapter ?? ofBook ?? ofShelf ?? defaults
  if (!showFullReference) return types
  const { Group, Library, Shelf, Book, Chapter, Prompt } = ReferenceType
  return types.includes(Group) ? [Group] : [Library, Shelf, Book, Chapter, Prompt]
}

const isUserfeed = ({ chapterSource }: CardReference) => chapterSource?.title?.includes('Userfeed') ?? false

export function isReferenceTypeShown(reference: CardReference, types: readonly ReferenceType[], type: ReferenceType): boolean {
  if (type === ReferenceType.User && isUserfeed(reference)) return true
  const { chapterSource, bookSource, librarySource, groupSource } = reference
  const exists: Record<ReferenceType, unknown> = {
    library: librarySource,
    shelf: false,
    book: bookSource,
    chapter: chapterSource,
    prompt: chapterSource?.prompt || chapterSource?.title,
    group: groupSource,
    user: true,
  }
  return types.includes(type) && Boolean(exists[type])
}

export function getReferenceLink(reference: CardReference, author: ContentCard['author'], type: ReferenceType): string {
  const { chapterSource: chapter, bookSource: book, shelfSource: shelf, groupSource: group, isResource } = reference
  const bookPath = shelf && book ? `/s/${shelf.url}/${book.url}` : undefined
  switch (type) {
    case ReferenceType.Book:
      return bookPath ? [bookPath, ...compact([chapter?.url])].join('/') : '#'
    case ReferenceType.Chapter:
      // This URL redirects to the post that the chapter belongs to.
      if (isResource) return chapter ? `/c/${chapter.url}` : '#'
      return bookPath ? `${bookPath}/${chapter?.url ?? ''}` : '#'
    case ReferenceType.Group:
      return group ? `/g/${group._id}` : '#'
    case ReferenceType.User:
      return author ? `/u/${author._id}` : '#'
    default:
      return '#'
  }
}

export interface ReferenceHeaderItem {
  type: ReferenceType
  value: string
  /** Joins the item to the previous one: "Spring clean-up in River Commons". */
  preposition?: string
}

const isAnnouncement = ({ title, type }: Source) => title?.toLowerCase() === 'announcement' && type === CARD_TEXT

/** The locations from the innermost to the outermost. */
export function getReferenceHeaderItems(
  t: TFunction,
  card: Source,
  types: readonly ReferenceType[] | undefined,
): ReferenceHeaderItem[] | undefined {
  const { reference, author } = card
  if (!reference || !types) return undefined
  const { chapterSource, bookSource, librarySource, groupSource } = reference
  const isShown = (type: ReferenceType) => isReferenceTypeShown(reference, types, type)
  const preposition = t('common:global.preposition.in', 'in')

  if (isShown(ReferenceType.User)) {
    const feed = t('common:global.nouns.userfeed', 'feed')
    return [{ type: ReferenceType.User, value: `${author?.profile?.full_name ?? ''}'s ${feed}` }]
  }
  const group = isShown(ReferenceType.Group) && { type: ReferenceType.Group, value: groupSource?.profile?.full_name ?? '' }
  if (group && isAnnouncement(card)) return [{ ...group, value: `Announcement from ${group.value}` }]
  if (group && types.length === 1) return [group]
  return compact([
    isShown(ReferenceType.Chapter) && { type: ReferenceType.Chapter, value: chapterSource?.title ?? '' },
    isShown(ReferenceType.Book) && { type: ReferenceType.Book, value: bookSource?.title ?? '', preposition },
    isShown(ReferenceType.Library) && { type: ReferenceType.Library, value: librarySource?.title ?? '', preposition },
    group && { ...group, preposition },
  ])
}

const isEvent = (card: ContentCard) => [card.type, getAliasedGroup(card)?.subtype].includes(CARD_EVENT)

/** The items of the line above a card. Events start with their group. */
export function getReferenceLine(t: TFunction, card: ContentCard, types: readonly ReferenceType[] | undefined): ReferenceHeaderItem[] {
  const items = getReferenceHeaderItems(t, card, types) ?? []
  return isEvent(card) ? items.toReversed() : items
}
