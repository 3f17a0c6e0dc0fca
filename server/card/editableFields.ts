import { getCardFacts } from 'qv-core/rules/cardFacts'
import { belongsToGroupPage } from '../group/shelf'
import { canManageCard, isAuthor, keysOf, showsAuthors } from '../permissions'
import { type CardRecord, cardRoles, cards, type UserRecord, users } from '../store/records'
import { canChooseAnonymity } from './author'
import { CONTAINER_TYPES, isContainer, newsSetting } from './card'
import { type CardInput, EDIT_PERMISSIONS, type SharedField, WRITER_FIELD_NAMES } from './inputFields'
import { subtree } from './tree'

// Admins of a container decide how its posts are shown and to whom. Other people who post, edit or move a card only decide about its
// content. `inputFields.ts` lists the fields.

type Type = string | null | undefined

const isContainerType = (type: Type) => CONTAINER_TYPES.includes(type ?? '')

/** The author of a link collection chooses whether it is shown as tiles or as a list. For other posts, the container decides. */
const canChooseView = (type: Type) => type === 'linktile'

/** Whether the container's posts appear in newsfeeds. If so, authors may exclude their own posts. */
const hasNews = (parent: CardRecord | undefined) => !parent || newsSetting(parent) !== false

type OwnSettings = Pick<Partial<CardInput>, SharedField>

/**
 * The shared settings that an author may set: whether chapters below their post show names, how a link collection looks, and whether the
 * post appears in newsfeeds. Any post can be excluded from newsfeeds, but only types with `news: 'optIn'` can be added to them.
 */
const ownSettings = (
  { displaySocialHeaders, displayInNewsfeed, defaultViewType }: OwnSettings,
  type: Type,
  parent: CardRecord | undefined,
) =>
  ({
    displaySocialHeaders: isContainerType(type) ? displaySocialHeaders : undefined,
    displayInNewsfeed: displayInNewsfeed === true && !(getCardFacts(type).news === 'optIn' && hasNews(parent)) ? null : displayInNewsfeed,
    defaultViewType: canChooseView(type) ? defaultViewType : undefined,
  }) satisfies Record<SharedField, unknown>

/** The part of an input that the user may set. Admins of the container may set everything. */
export function editablePart(input: Partial<CardInput>, type: Type, isManager: boolean, parent?: CardRecord): Partial<CardInput> {
  // Whether a post shows its author's name isn't one of its settings, see `author.ts`.
  if (isManager) return isContainerType(type) ? input : { ...input, displaySocialHeaders: undefined }
  return { ...Object.fromEntries(WRITER_FIELD_NAMES.map((name) => [name, input[name]])), ...ownSettings(input, type, parent) }
}

/** Resets a moved or copied card and everything below it to the settings of its new container, unless the user manages that container. */
export function adoptParentSettings(user: UserRecord, card: CardRecord, formerShelf = card.shelf): CardRecord {
  const container = cards.get(card.parent)
  // Authors can give roles on their own posts, even to themselves. These must not make anybody an admin in other people's channels.
  if (container && (card.shelf !== formerShelf || !canManageCard(user, container)))
    for (const { _id, givenBy } of cardRoles.list({ card: subtree(card).map((each) => each._id) }))
      if (!canManageCard(users.get(givenBy), container)) cardRoles.remove(_id)
  // Authors who move their post to a container that hides names stay anonymous, even if it shows names later.
  if (!isContainer(card) && showsAuthors(container) === false && isAuthor(user, card)) cards.update(card._id, { isAnonymous: true })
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

/** Resets the posts of a chapter to the chapter's settings. Their visibility and the choices of their authors stay. */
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

const featuresBut = (lockedFeatures: readonly string[], names: readonly string[]) => ({
  canEditAllFields: false,
  featuresUserCanEdit: names.map((field) => ({ field, canUpdate: !lockedFeatures.includes(field) })),
})

/** What an editor may change about the card, and do with it. Null means everything. */
export function editableFeatures(user: UserRecord, card: CardRecord) {
  const lockedFeatures = belongsToGroupPage(card) ? ['deleteCard', 'action_archive', ...(card.type === 'shelf' ? [] : ['action_move'])] : []
  if (!isContainer(card) && !canChooseAnonymity(user, card)) lockedFeatures.push('displaySocialHeaders')
  if (canManageCard(user, card)) return lockedFeatures.length > 0 ? featuresBut(lockedFeatures, FEATURES) : null
  if (!hasNews(cards.get(card.parent))) lockedFeatures.push('displayInNewsfeed')
  if (!canChooseView(card.type)) lockedFeatures.push('defaultViewType')
  return featuresBut(lockedFeatures, WRITERS_FEATURES)
}
