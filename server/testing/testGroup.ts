import { addCard } from '../card/tree'
import { addShelf } from '../group/shelf'
import { openDatabase } from '../store/database'
import { type CardRecord, cards, type GroupRecord, groups, memberships, pairId, users } from '../store/records'

export interface TestGroup {
  group: GroupRecord
  shelf: CardRecord
  book: CardRecord
  chapter: CardRecord
}

/** Opens a new database with a group. Anna is its admin, Ben a member, Cleo a stranger, and Sue a super admin. */
export function openTestGroup(settings: GroupRecord['settings'] = { protectionLevel: 'public' }): TestGroup {
  openDatabase(':memory:')
  for (const name of ['anna', 'ben', 'cleo', 'sue'])
    users.insert({ _id: name, type: 'normal', profile: { full_name: name }, created: 0, isUserSuperAdmin: name === 'sue' })
  const withoutShelf = groups.insert({ username: 'hikers', profile: { full_name: 'Hikers' }, settings, shelf: null, created: 0, active: 0 })
  for (const [user, standing] of [
    ['anna', 'admin'],
    ['ben', 'member'],
  ] as const)
    memberships.insert({ _id: pairId(withoutShelf._id, user), group: withoutShelf._id, user, standing, since: 0 })
  const group = addShelf(users.get('anna')!, withoutShelf, undefined)
  const shelf = cards.get(group.shelf)!
  const book = addCard({ type: 'book', title: 'Trails', author: 'anna' }, shelf)
  const chapter = addCard({ type: 'chapter', title: 'Valley', author: 'anna', library_settings: { allowPostbox: true } }, book)
  return { group, shelf, book, chapter }
}

/** Adds posts with these titles, the oldest first. */
export const addPosts = (parent: CardRecord, ...titles: string[]) =>
  titles.map((title) => addCard({ type: 'text', title, url: title, author: 'ben' }, parent))
