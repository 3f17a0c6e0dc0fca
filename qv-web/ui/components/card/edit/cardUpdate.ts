import type { UpdateCardMutationVariables } from 'qv-core/graphql/card/generated/mutations'
import type { ContentCardUpdateInput } from 'qv-core/graphql/generated/schemaTypes'
import { changesSince } from 'qv-core/rules/merge/mergeRecords'
import { compact } from 'qv-core/utilities/objects'
import { toPreviousFields, toStoredFields } from '../../group/customSignup/questionList'
import { toAliasItemInput } from '../aliases/aliasDisplayInfo'
import { IMAGE_CARD_TYPES } from '../cardTypes'
import type { CardEditState, EditedCard } from './cardEditState'
import { withTypedLink } from './tiles/editedTile'

type CardToUpdate = Pick<EditedCard, '_id' | 'type'> & { url?: string | null }

/** The first picture of an image post is its thumbnail. A single picture isn't stored as a list. */
function getPictures({ type }: Pick<EditedCard, 'type'>, { aliases, mediaThumb }: CardEditState) {
  const [first] = aliases ?? []
  if (!first || !IMAGE_CARD_TYPES.includes(type ?? '')) return { aliases, mediaThumb }
  return { aliases: aliases!.length > 1 ? aliases : [], mediaThumb: first.url }
}

function toInput(card: CardToUpdate, changes: CardEditState): ContentCardUpdateInput {
  const { author, cardAggregation, tagAggregation, customSignupFields, ...state } = changes
  const { aliases, mediaThumb } = getPictures(card, state)
  const update = {
    ...state,
    authorID: author?._id,
    mediaThumb,
    aliases: aliases?.map(toAliasItemInput),
    cardAggregation: cardAggregation && compact(cardAggregation.map(({ url }) => url)),
    tagAggregation: tagAggregation?.map(({ _id }) => _id),
    customSignupFields: customSignupFields && toStoredFields(customSignupFields, card.url),
  }
  return Object.fromEntries(Object.entries(update).filter(([, value]) => value !== undefined))
}

/** The input for an update: only the changed fields, and their previous values so that the server can merge them with changes by others. */
export function getCardUpdate(card: CardToUpdate, before: CardEditState, current: CardEditState): UpdateCardMutationVariables | undefined {
  const after = withTypedLink(current)
  const changes = changesSince(before, after)
  if (Object.keys(changes).length === 0) return undefined
  // A changed list of pictures is sent with a new thumbnail, which also needs its previous value.
  const { customSignupFields, ...previous } = { mediaThumb: before.mediaThumb, ...changesSince(after, before) }
  return {
    cardID: card._id,
    ...toInput(card, changes),
    before: { ...toInput(card, previous), customSignupFields: customSignupFields && toPreviousFields(customSignupFields) },
  }
}
