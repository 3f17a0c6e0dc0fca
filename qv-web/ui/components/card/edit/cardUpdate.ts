import { equal } from '@wry/equality'
import type { UpdateCardMutationVariables } from 'qv-core/graphql/card/generated/mutations'
import { compact } from 'qv-core/utilities/objects'
import { toAliasItemInput } from '../aliasDisplayInfo'
import { IMAGE_CARD_TYPES } from '../cardTypes'
import { type CardEditState, type EditedCard, getEditState, isLibraryCard } from './cardEditState'

/** What a post takes from its chapter unless it has its own. */
const INHERITED = ['engagementTypes', 'viewTypes', 'defaultViewType', 'displayReference', 'displaySocialHeaders'] as const

/** The state without what the post only repeats from its chapter: that shall go on following the chapter. */
function withoutInherited(card: EditedCard, state: CardEditState): CardEditState {
  const chapter = isLibraryCard(card) ? undefined : card.reference?.chapterSource?.library_settings
  if (!chapter) return state
  const before = getEditState(card)
  const repeats = (name: (typeof INHERITED)[number]) => {
    // What somebody has just chosen is sent, even when it is what the chapter has.
    if (!state[name] || !equal(state[name], before[name]) || !equal(state[name], chapter[name])) return false
    return name !== 'engagementTypes' || !card.library_settings?.engagementTypes
  }
  const own = { ...state }
  for (const name of INHERITED) if (repeats(name)) delete own[name]
  return own
}

/** The first picture of a post is its thumbnail, and a single one needs no list. */
function getPictures({ type }: EditedCard, { aliases, mediaThumb }: CardEditState) {
  const [first] = aliases ?? []
  if (!first || !IMAGE_CARD_TYPES.includes(type ?? '')) return { aliases, mediaThumb }
  return { aliases: aliases!.length > 1 ? aliases : [], mediaThumb: first.url }
}

/** What the server is told of an edit. A member that was never known and that nobody has written is left out, so that it stays as it is. */
export function getCardUpdate(card: EditedCard, edited: CardEditState): UpdateCardMutationVariables {
  const { author, cardAggregation, tagAggregation, ...state } = withoutInherited(card, edited)
  const { aliases, mediaThumb } = getPictures(card, state)
  const update: UpdateCardMutationVariables = {
    ...state,
    cardID: card._id,
    authorID: author?._id,
    mediaThumb,
    aliases: aliases?.map(toAliasItemInput),
    cardAggregation: cardAggregation && compact(cardAggregation.map(({ url }) => url)),
    tagAggregation: tagAggregation?.map(({ _id }) => _id),
  }
  return Object.fromEntries(Object.entries(update).filter(([, value]) => value !== undefined))
}
