import type { ContentCardInput, ContentCardUpdateInput } from 'qv-core/graphql/generated/schemaTypes'
import { type CardRecord, cards, type UserRecord } from '../records'
import { arrangesCard } from '../rights'
import { subtree } from './tree'

// Who looks after a place decides how posts are shown there and to whom. Whoever else posts, changes or moves one
// decides what it says.

type Input = ContentCardInput & ContentCardUpdateInput

/** What a post says. */
const CONTENT = [
  ...(['title', 'shortTitle', 'prompt', 'body', 'description', 'subtype', 'link', 'linkTitle', 'openInModal'] as const),
  ...(['mediaThumb', 'mediaIcon', 'aliases', 'meta', 'customFields', 'surveyQuestions', 'inheritSurveyAnswers'] as const),
  ...(['courseItems', 'creationItems', 'eventOverviewDetails', 'eventSettings', 'timeAndPlaceSettings'] as const),
  ...(['pledgeItems', 'postingSettings', 'mobilizationSettings', 'rainbowRoadSettings', 'nodes'] as const),
]

/** A set of links is made as tiles or as a list; elsewhere the place decides how posts look. */
const contentOf = (type: string | null | undefined) => (type === 'linktile' ? ([...CONTENT, 'defaultViewType'] as const) : CONTENT)

const isFreeToHide = (place: CardRecord | undefined) => (place?.library_settings?.displaySocialHeaders ?? null) === null

/** An author hides his name where the place leaves that open, and may keep a post out of the news. */
const ownSettings = (
  { displaySocialHeaders, displayInNewsfeed }: Pick<Partial<Input>, 'displaySocialHeaders' | 'displayInNewsfeed'>,
  place: CardRecord | undefined,
) => ({
  displaySocialHeaders: isFreeToHide(place) ? displaySocialHeaders : undefined,
  displayInNewsfeed: displayInNewsfeed === true ? null : displayInNewsfeed,
})

/** Of what was sent for a card, the part that its writer decides. */
export const ofWriter = (input: Partial<Input>, place: CardRecord | undefined, type = input.type): Partial<Input> => ({
  ...Object.fromEntries(contentOf(type).map((name) => [name, input[name]])),
  ...ownSettings(input, place),
})

/** Of what was sent for a card that is there, the part that the user decides. */
export const allowedPart = (user: UserRecord, card: CardRecord, input: Partial<Input>): Partial<Input> =>
  arrangesCard(user, card) ? input : ofWriter(input, cards.get(card.parent), card.type)

/** Lets a card that was laid somewhere follow its new place, with all that it holds, unless who laid it there looks after the place. */
export function settle(user: UserRecord, card: CardRecord): CardRecord {
  if (arrangesCard(user, card)) return card
  for (const each of subtree(card)) {
    const { defaultViewType } = each.library_settings ?? {}
    const settings = {
      ...ownSettings(each.library_settings ?? {}, cards.get(each.parent)),
      ...(each.type === 'linktile' && { defaultViewType }),
    }
    cards.update(each._id, { library_settings: settings, isTemplate: false, label: null, vote_settings: null })
  }
  return cards.get(card._id)!
}

const ACTIONS = ['authorID', 'deleteCard', 'action_move', 'action_tag', 'action_archive', 'create_resource_card']

/** The members of a card, and what can be done with it, that are open to who edits it without looking after its place. */
export const writersFeatures = ({ type }: CardRecord, place: CardRecord | undefined) =>
  [...contentOf(type), 'displayInNewsfeed', ...(isFreeToHide(place) ? ['displaySocialHeaders'] : []), ...ACTIONS].map((field) => ({
    field,
    canUpdate: true,
  }))
