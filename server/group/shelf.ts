import { DEFAULT_ENGAGEMENT, findCards } from '../card/card'
import { copyTemplate } from '../card/template'
import { addCard, type CopiedUrls, replaceUrls } from '../card/tree'
import { canViewCard } from '../permissions'
import { type CardRecord, cards, type GroupRecord, groups, type UserRecord } from '../store/records'

/** The books that every group has on its shelf, by subtype, with the chapters that hold its dashboards. */
const BOOKS = [
  { subtype: 'DIRECTORY', title: 'Directory', chapters: [] },
  { subtype: 'CHANNELS', title: 'Channels', chapters: [] },
  {
    subtype: 'DASHBOARDS',
    title: 'Dashboards',
    chapters: [
      { subtype: 'DASHBOARD', title: 'Members', library_settings: { allowPostbox: true } },
      // Open even where the group is private: it is the face that strangers see.
      { subtype: 'PUBLIC_DASHBOARD', title: 'Public', library_settings: { protectionLevel: 'public' } },
    ],
  },
] as const

/** What an event shows of itself, the last one first. */
const EVENT_BLOCKS = ['Group Sponsors', 'Group Speakers', 'Group Itinerary', 'Group Info Card']

export type Book = (typeof BOOKS)[number]['subtype']

const POST_TYPES = ['text', 'image', 'link', 'video', 'document', 'blog', 'event'] as const

export const bookOf = (group: GroupRecord, subtype: Book): CardRecord | undefined =>
  group.shelf ? cards.list({ parent: group.shelf, type: 'book' }).find((book) => book.subtype === subtype) : undefined

export function dashboardOf(group: GroupRecord, subtype: string | null | undefined): CardRecord | undefined {
  const book = bookOf(group, 'DASHBOARDS')
  return book && cards.list({ parent: book._id, type: 'chapter' }).find((chapter) => chapter.subtype === (subtype ?? 'DASHBOARD'))
}

/** Whether a group stands on this card: without its shelf, its books or a dashboard its page would be empty for good. */
export function belongsToGroupPage({ _id, shelf, subtype }: CardRecord): boolean {
  const group = groups.get(cards.get(shelf)?.group)
  if (!group) return false
  const own = subtype ? [bookOf(group, subtype as Book), dashboardOf(group, subtype)] : []
  return _id === group.shelf || own.some((card) => card?._id === _id)
}

/** The shelf shows the group's name and picture. */
export const shelfAppearance = ({ profile }: GroupRecord) => ({
  title: profile.full_name,
  media: { thumb: profile.coverPhoto ?? profile.picture },
})

/** The settings of a group that was built on a template: they lead into its own shelf, and nowhere that its founder doesn't see. */
function ownSettings(founder: UserRecord, { settings }: GroupRecord, copies: CopiedUrls): GroupRecord['settings'] {
  const named = [...(settings.subscriptions ?? []), ...(settings.dashboards ?? []).map(({ url }) => url)]
  const closed = findCards(named).filter((card) => !copies.has(card.url) && !canViewCard(founder, card))
  return replaceUrls(settings, new Map([...copies, ...closed.map(({ url }) => [url, undefined] as const)]))
}

/** Gives a new group its shelf. Built on a template it has the places of that one, and settings that lead to its own. */
export function addShelf(author: UserRecord, group: GroupRecord, template: GroupRecord | undefined): GroupRecord {
  const pattern = cards.get(template?.shelf)
  const own = { ...shelfAppearance(group), group: group._id }
  const copied = pattern && copyTemplate(author, pattern, undefined, { own, author: author._id, keepsQuestions: true })
  const shelf = copied?.copy ?? addCard({ type: 'shelf', author: author._id, ...own })
  const present = cards.list({ parent: shelf._id }).map(({ subtype }) => subtype)
  for (const { chapters, ...book } of BOOKS) {
    if (present.includes(book.subtype)) continue
    const made = addCard({ type: 'book', author: author._id, ...book }, shelf)
    for (const { library_settings, ...chapter } of chapters) {
      const dashboard = addCard(
        {
          type: 'chapter',
          author: author._id,
          ...chapter,
          library_settings: { postTypes: [...POST_TYPES], engagementTypes: DEFAULT_ENGAGEMENT, ...library_settings },
        },
        made,
      )
      const blocks = group.subtype === 'event' ? EVENT_BLOCKS : []
      for (const subtype of blocks)
        addCard({ type: 'dynamic', subtype, author: author._id, library_settings: { engagementTypes: [] } }, dashboard)
    }
  }
  return groups.update(group._id, { shelf: shelf._id, settings: copied && ownSettings(author, group, copied.addresses) })
}
