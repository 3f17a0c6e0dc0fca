import { DEFAULT_ENGAGEMENT, findCards } from '../card/card'
import { copyTemplate } from '../card/template'
import { addCard, type CopiedUrls, replaceUrls } from '../card/tree'
import { canViewCard } from '../permissions'
import { type CardRecord, cards, type GroupRecord, groups, type UserRecord } from '../store/records'

/** The books on every group's shelf, and their first chapters. */
const BOOKS = [
  { subtype: 'DIRECTORY', title: 'Directory', chapters: [] },
  { subtype: 'CHANNELS', title: 'Channels', chapters: [] },
  {
    subtype: 'DASHBOARDS',
    title: 'Dashboards',
    chapters: [
      { subtype: 'DASHBOARD', title: 'Members', library_settings: { allowPostbox: true } },
      // Public even if the group is private: it is what strangers see of the group.
      { subtype: 'PUBLIC_DASHBOARD', title: 'Public', library_settings: { protectionLevel: 'public' } },
    ],
  },
] as const

/** The blocks on an event's dashboards, the last one first. */
const EVENT_BLOCKS = ['Group Sponsors', 'Group Speakers', 'Group Itinerary', 'Group Info Card']

export type Book = (typeof BOOKS)[number]['subtype']

const POST_TYPES = ['text', 'image', 'link', 'video', 'document', 'blog', 'event'] as const

export const bookOf = (group: GroupRecord, subtype: Book): CardRecord | undefined =>
  group.shelf ? cards.list({ parent: group.shelf, type: 'book' }).find((book) => book.subtype === subtype) : undefined

export function dashboardOf(group: GroupRecord, subtype: string | null | undefined): CardRecord | undefined {
  const book = bookOf(group, 'DASHBOARDS')
  return book && cards.list({ parent: book._id, type: 'chapter' }).find((chapter) => chapter.subtype === (subtype ?? 'DASHBOARD'))
}

/** Whether a group's page needs the card. Without its shelf, books and dashboards, the page would stay empty. */
export function belongsToGroupPage({ _id, shelf, subtype }: CardRecord): boolean {
  const group = groups.get(cards.get(shelf)?.group)
  if (!group) return false
  const pageCards = subtype ? [bookOf(group, subtype as Book), dashboardOf(group, subtype)] : []
  return _id === group.shelf || pageCards.some((card) => card?._id === _id)
}

/** The shelf takes over the name and picture of its group whenever they change. In between, admins can choose others for it. */
export const shelfAppearance = ({ profile }: GroupRecord): Partial<CardRecord> => ({
  title: profile.full_name,
  media: { thumb: profile.coverPhoto ?? profile.picture },
})

/** The template's settings for a new group. Links lead to the copied cards, or are removed if the founder can't view their target. */
function settingsFromTemplate(founder: UserRecord, { settings }: GroupRecord, copies: CopiedUrls): GroupRecord['settings'] {
  const referenced = [...(settings.subscriptions ?? []), ...(settings.dashboards ?? []).map(({ url }) => url)]
  const hidden = findCards(referenced).filter((card) => !copies.has(card.url) && !canViewCard(founder, card))
  return replaceUrls(settings, new Map([...copies, ...hidden.map(({ url }) => [url, undefined] as const)]))
}

/** Creates the shelf of a new group. With a template, its chapters and settings are copied. */
export function addShelf(author: UserRecord, group: GroupRecord, template: GroupRecord | undefined): GroupRecord {
  const templateShelf = cards.get(template?.shelf)
  const own = { ...shelfAppearance(group), group: group._id }
  const copied =
    templateShelf && copyTemplate(author, templateShelf, undefined, { changes: own, author: author._id, keepsPlaceholders: true })
  const shelf = copied?.copy ?? addCard({ type: 'shelf', author: author._id, ...own })
  const existing = cards.list({ parent: shelf._id }).map(({ subtype }) => subtype)
  for (const { chapters, ...book } of BOOKS) {
    if (existing.includes(book.subtype)) continue
    const added = addCard({ type: 'book', author: author._id, ...book }, shelf)
    for (const { library_settings, ...chapter } of chapters) {
      const dashboard = addCard(
        {
          type: 'chapter',
          author: author._id,
          ...chapter,
          library_settings: { postTypes: [...POST_TYPES], engagementTypes: DEFAULT_ENGAGEMENT, ...library_settings },
        },
        added,
      )
      const blocks = group.subtype === 'event' ? EVENT_BLOCKS : []
      for (const subtype of blocks)
        addCard({ type: 'dynamic', subtype, author: author._id, library_settings: { engagementTypes: [] } }, dashboard)
    }
  }
  // The blocks belong to the group, so that guests who have blocked its founder see them too.
  for (const { _id } of cards.list({ shelf: shelf._id, type: 'dynamic' })) cards.update(_id, { author: group._id })
  return groups.update(group._id, { shelf: shelf._id, settings: copied && settingsFromTemplate(author, group, copied.copiedUrls) })
}
