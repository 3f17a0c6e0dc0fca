import { type CardRecord, cards, type UserRecord } from '../records'
import { arrangesCard } from '../rights'
import { type CardInput, type SharedMember, WRITERS_MEMBERS } from './members'
import { subtree } from './tree'

// Who looks after a place decides how posts are shown there and to whom. Whoever else posts, changes or moves one
// decides what it says; `members.ts` says what that is.

const isFreeToHide = (place: CardRecord | undefined) => (place?.library_settings?.displaySocialHeaders ?? null) === null

/** A set of links is made as tiles or as a list; elsewhere the place decides how posts look. */
const choosesView = (type: string | null | undefined) => type === 'linktile'

/** An author hides his name where the place leaves that open, and may keep a post out of the news. */
const ownSettings = (
  { displaySocialHeaders, displayInNewsfeed, defaultViewType }: Pick<Partial<CardInput>, SharedMember>,
  place: CardRecord | undefined,
  type: string | null | undefined,
) =>
  ({
    displaySocialHeaders: isFreeToHide(place) ? displaySocialHeaders : undefined,
    displayInNewsfeed: displayInNewsfeed === true ? null : displayInNewsfeed,
    defaultViewType: choosesView(type) ? defaultViewType : undefined,
  }) satisfies Record<SharedMember, unknown>

/** Of what was sent for a card, the part that its writer decides. */
export const ofWriter = (input: Partial<CardInput>, place: CardRecord | undefined, type = input.type): Partial<CardInput> => ({
  ...Object.fromEntries(WRITERS_MEMBERS.map((name) => [name, input[name]])),
  ...ownSettings(input, place, type),
})

/** Of what was sent for a card that is there, the part that the user decides. */
export const allowedPart = (user: UserRecord, card: CardRecord, input: Partial<CardInput>): Partial<CardInput> =>
  arrangesCard(user, card) ? input : ofWriter(input, cards.get(card.parent), card.type)

/** Lets a card that was laid somewhere follow its new place, with all that it holds, unless who laid it there looks after the place. */
export function settle(user: UserRecord, card: CardRecord): CardRecord {
  if (arrangesCard(user, card)) return card
  for (const each of subtree(card)) {
    const settings = ownSettings(each.library_settings ?? {}, cards.get(each.parent), each.type)
    cards.update(each._id, { library_settings: settings, isTemplate: false, label: null, vote_settings: null })
  }
  return cards.get(card._id)!
}

const open = (field: string) => ({ field, canUpdate: true })
const ACTIONS = ['authorID', 'deleteCard', 'action_move', 'action_tag', 'action_archive', 'create_resource_card']
const ALWAYS_OPEN = [...WRITERS_MEMBERS, 'displayInNewsfeed', ...ACTIONS].map(open)

/** The members of a card, and what can be done with it, that are open to who edits it without looking after its place. */
export const writersFeatures = ({ type }: CardRecord, place: CardRecord | undefined) => [
  ...ALWAYS_OPEN,
  ...(choosesView(type) ? [open('defaultViewType')] : []),
  ...(isFreeToHide(place) ? [open('displaySocialHeaders')] : []),
]
