import { equal } from '@wry/equality'
import type { UpdateCardMutationVariables } from 'qv-core/graphql/card/generated/mutations'
import { compact } from 'qv-core/utilities/objects'
import { toStoredFields } from '../../group/customSignup/questionList'
import { toAliasItemInput } from '../aliases/aliasDisplayInfo'
import { IMAGE_CARD_TYPES } from '../cardTypes'
import type { CardEditState, EditedCard } from './cardEditState'

/** The first picture of a post is its thumbnail, and a single one needs no list. */
function getPictures({ type }: Pick<EditedCard, 'type'>, { aliases, mediaThumb }: CardEditState) {
  const [first] = aliases ?? []
  if (!first || !IMAGE_CARD_TYPES.includes(type ?? '')) return { aliases, mediaThumb }
  return { aliases: aliases!.length > 1 ? aliases : [], mediaThumb: first.url }
}

/** What the server is told of an edit: only what differs from what the form began with, so that the rest stays as others have it. */
export function getCardUpdate(
  card: Pick<EditedCard, '_id' | 'type'> & { url?: string | null },
  before: CardEditState,
  edited: CardEditState,
): UpdateCardMutationVariables | undefined {
  const isChanged = ([name, value]: [string, unknown]) => !equal(value, before[name as keyof CardEditState])
  const changes: CardEditState = Object.fromEntries(Object.entries(edited).filter(isChanged))
  if (Object.keys(changes).length === 0) return undefined
  const { author, cardAggregation, tagAggregation, customSignupFields, ...state } = changes
  const { aliases, mediaThumb } = getPictures(card, state)
  const update: UpdateCardMutationVariables = {
    ...state,
    cardID: card._id,
    authorID: author?._id,
    mediaThumb,
    aliases: aliases?.map(toAliasItemInput),
    cardAggregation: cardAggregation && compact(cardAggregation.map(({ url }) => url)),
    tagAggregation: tagAggregation?.map(({ _id }) => _id),
    customSignupFields: customSignupFields && toStoredFields(customSignupFields, card.url),
  }
  return Object.fromEntries(Object.entries(update).filter(([, value]) => value !== undefined))
}
