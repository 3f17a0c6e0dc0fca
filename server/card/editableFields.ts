import { getCardFacts } from 'qv-core/rules/cardFacts'
import { belongsToGroupPage } from '../group/shelf'
import { canManageCard, isAuthor, keysOf, showsAuthors } from '../permissions'
import { type CardRecord, cards, type UserRecord } from '../store/records'
import { canChooseAnonymity } from './author'
import { CONTAINER_TYPES, isContainer, newsSetting } from './card'
import { type CardInput, EDIT_PERMISSIONS, type SharedField, WRITER_FIELD_NAMES } from './inputFields'
import { subtree } from './tree'

// Who looks after a place decides how posts are shown there and to whom. Whoever else posts, changes or moves one
// decides what it says; `inputFields.ts` says what that is.

type Type = string | null | undefined

const isContainerType = (type: Type) => CONTAINER_TYPES.includes(type ?? '')

/** A set of links is made as tiles or as a list; elsewhere the place decides how posts look. */
const canChooseView = (type: Type) => type === 'linktile'

/** Whether the posts of a place are news. There an author may keep his own out of them. */
const hasNews = (place: CardRecord | undefined) => !place || newsSetting(place) !== false

type OwnSettings = Pick<Partial<CardInput>, SharedField>

/** An author says in the chapters below his post whether they show names. What is news only when it says so says it himself. */
const ownSettings = (
  { displaySocialHeaders, displayInNewsfeed, defaultViewType }: OwnSettings,
  type: Type,
  place: CardRecord | undefined,
) =>
  ({
    displaySocialHeaders: isContainerType(type) ? displaySocialHeaders : undefined,
    displayInNewsfeed: displayInNewsfeed === true && !(getCardFacts(type).news === 'optIn' && hasNews(place)) ? null : displayInNewsfeed,
    defaultViewType: canChooseView(type) ? defaultViewType : undefined,
  }) satisfies Record<SharedField, unknown>

/** Of what was sent for a card, the part that is stored for who looks after its place, or else for who writes it there. */
export function editablePart(input: Partial<CardInput>, type: Type, arranges: boolean, place?: CardRecord): Partial<CardInput> {
  // Whether a post bears its author's name is no setting of it: see `author.ts`.
  if (arranges) return isContainerType(type) ? input : { ...input, displaySocialHeaders: undefined }
  return { ...Object.fromEntries(WRITER_FIELD_NAMES.map((name) => [name, input[name]])), ...ownSettings(input, type, place) }
}

/** Lets a card that was laid somewhere follow its new place, with all that it holds, unless who laid it there looks after the place. */
export function adoptParentSettings(user: UserRecord, card: CardRecord): CardRecord {
  // Who brings his own post to where no names are shown relies on that.
  if (!isContainer(card) && showsAuthors(cards.get(card.parent)) === false && isAuthor(user, card))
    cards.update(card._id, { isAnonymous: true })
  if (!canManageCard(user, card))
    for (const { _id, type, parent, library_settings: settings } of subtree(card))
      cards.update(_id, {
        library_settings: ownSettings(settings ?? {}, type, cards.get(parent)),
        isTemplate: false,
        label: null,
        vote_settings: null,
      })
  return cards.get(card._id)!
}

/** Lets the posts of a chapter follow its settings again. Who may see them stays, and what their authors decide. */
export function resetChildren(chapter: CardRecord): CardRecord[] {
  return cards
    .list({ parent: chapter._id })
    .filter((card) => !isContainer(card))
    .map(({ _id, type, library_settings: settings }) => {
      const { protectionLevel, accessRoleWhitelist } = settings ?? {}
      return cards.update(_id, {
        library_settings: { ...ownSettings(settings ?? {}, type, chapter), protectionLevel, accessRoleWhitelist },
      })
    })
}

const ACTIONS = ['action_move', 'action_tag', 'action_archive', 'create_resource_card']
const FEATURES = [...keysOf(EDIT_PERMISSIONS), ...ACTIONS]
const SHARED = ['displaySocialHeaders', 'displayInNewsfeed', 'defaultViewType'] satisfies SharedField[]
const WRITERS_FEATURES = [...WRITER_FIELD_NAMES, ...SHARED, 'authorID', 'deleteCard', ...ACTIONS]

const featuresBut = (closed: readonly string[], names: readonly string[]) => ({
  canEditAllFields: false,
  featuresUserCanEdit: names.map((field) => ({ field, canUpdate: !closed.includes(field) })),
})

/** What somebody who edits a card may change of it, and do with it. Nothing said means everything. */
export function editableFeatures(user: UserRecord, card: CardRecord) {
  const closed = belongsToGroupPage(card) ? ['deleteCard', 'action_archive', ...(card.type === 'shelf' ? [] : ['action_move'])] : []
  // Whether a post bears its author's name he alone decides, whoever looks after the place.
  if (canManageCard(user, card)) return closed.length > 0 ? featuresBut(closed, FEATURES) : null
  if (!isContainer(card) && !canChooseAnonymity(user, card)) closed.push('displaySocialHeaders')
  if (!hasNews(cards.get(card.parent))) closed.push('displayInNewsfeed')
  if (!canChooseView(card.type)) closed.push('defaultViewType')
  return featuresBut(closed, WRITERS_FEATURES)
}
