import { groupAsPerson } from '../people/groupAsPerson'
import { type CardRecord, cards, groups, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { editsCard, isAuthor, type Viewer } from '../rights'
import { hidesAuthor, showsNames } from './anonymity'
import { isContainer } from './card'

/** Whether a new post is written without its author's name. */
export function isWrittenAnonymously(place: CardRecord | undefined, wish: boolean | null | undefined): boolean {
  // The author may have begun while the place was another one: his name isn't shown against his word.
  demand(wish !== false || !showsNames(place), 'By now this place shows who has written what. Please load the page again.')
  return wish === false || showsNames(place) === false
}

/** Whether the user decides if a post bears its author's name. What was written without it only the author takes back. */
export function choosesName(user: UserRecord, card: CardRecord): boolean {
  const shown = showsNames(cards.get(card.parent))
  return isAuthor(user, card) && (shown === undefined || (shown && card.isAnonymous === true))
}

/** What a wish for a post that is there makes of it. */
export function newAnonymity(user: UserRecord, card: CardRecord, wish: boolean | null | undefined): boolean | undefined {
  if (isContainer(card) || wish === undefined || (wish === false) === (card.isAnonymous ?? false)) return undefined
  demand(choosesName(user, card), 'Whether a post bears a name is for its author to say, where its place leaves that open.')
  return wish === false
}

/** The author as the viewer may know him: who looks after the place has to answer for what stands there. */
export function authorFor(viewer: Viewer, card: CardRecord): UserRecord | null {
  if (hidesAuthor(card) && !editsCard(viewer, card)) return null
  const group = groups.get(card.author)
  return users.get(card.author) ?? (group ? groupAsPerson(group) : null)
}
