import { type CardRecord, cards, type UserRecord } from '../records'
import { arrangesCard, isAuthor, showsNames } from '../rights'
import { choosesName } from './author'
import { CONTAINER_TYPES, isContainer } from './card'
import { type CardInput, type SharedMember, WRITERS_MEMBERS } from './members'
import { subtree } from './tree'

// Who looks after a place decides how posts are shown there and to whom. Whoever else posts, changes or moves one
// decides what it says; `members.ts` says what that is.

type Type = string | null | undefined

const isPlace = (type: Type) => CONTAINER_TYPES.includes(type ?? '')

/** A set of links is made as tiles or as a list; elsewhere the place decides how posts look. */
const choosesView = (type: Type) => type === 'linktile'

/** An author may keep a post out of the news, and says in the chapters below it whether they show names. */
const ownSettings = ({ displaySocialHeaders, displayInNewsfeed, defaultViewType }: Pick<Partial<CardInput>, SharedMember>, type: Type) =>
  ({
    displaySocialHeaders: isPlace(type) ? displaySocialHeaders : undefined,
    displayInNewsfeed: displayInNewsfeed === true ? null : displayInNewsfeed,
    defaultViewType: choosesView(type) ? defaultViewType : undefined,
  }) satisfies Record<SharedMember, unknown>

/** Of what was sent for a card, the part that is stored for who looks after its place, or else for who writes it. */
export function decidedPart(input: Partial<CardInput>, type: Type, arranges: boolean): Partial<CardInput> {
  // Whether a post bears its author's name is no setting of it: see `author.ts`.
  if (arranges) return isPlace(type) ? input : { ...input, displaySocialHeaders: undefined }
  return { ...Object.fromEntries(WRITERS_MEMBERS.map((name) => [name, input[name]])), ...ownSettings(input, type) }
}

/** Lets a card that was laid somewhere follow its new place, with all that it holds, unless who laid it there looks after the place. */
export function settle(user: UserRecord, card: CardRecord): CardRecord {
  // Who brings his own post to where no names are shown relies on that.
  if (!isContainer(card) && showsNames(cards.get(card.parent)) === false && isAuthor(user, card))
    cards.update(card._id, { isAnonymous: true })
  if (!arrangesCard(user, card))
    for (const { _id, type, library_settings: settings } of subtree(card))
      cards.update(_id, { library_settings: ownSettings(settings ?? {}, type), isTemplate: false, label: null, vote_settings: null })
  return cards.get(card._id)!
}

/** Lets the posts of a chapter follow its settings again. Who may see them stays, and what their authors decide. */
export function resetChildren(chapter: CardRecord): CardRecord[] {
  return cards
    .list({ parent: chapter._id })
    .filter((card) => !isContainer(card))
    .map(({ _id, type, library_settings: settings }) => {
      const { protectionLevel, accessRoleWhitelist } = settings ?? {}
      return cards.update(_id, { library_settings: { ...ownSettings(settings ?? {}, type), protectionLevel, accessRoleWhitelist } })
    })
}

const feature = (field: string, canUpdate = true) => ({ field, canUpdate })
const ACTIONS = ['authorID', 'deleteCard', 'action_move', 'action_tag', 'action_archive', 'create_resource_card']
const WRITERS_FEATURES = [...WRITERS_MEMBERS, 'displayInNewsfeed', ...ACTIONS].map((name) => feature(name))

/** What somebody who edits a card may change of it, and do with it. Nothing said means everything. */
export function openFeatures(user: UserRecord, card: CardRecord) {
  const names = feature('displaySocialHeaders', isContainer(card) || choosesName(user, card))
  if (arrangesCard(user, card)) return names.canUpdate ? null : { canEditAllFields: true, featuresUserCanEdit: [names] }
  const view = feature('defaultViewType', choosesView(card.type))
  return { canEditAllFields: false, featuresUserCanEdit: [...WRITERS_FEATURES, view, names] }
}
