import type {
  AliasItemInput,
  ContentCardInput,
  CreationItemsInput,
  PlatformFormInput,
  PlatformSettingsInput,
  QuestSettingsInput,
} from 'qv-core/graphql/generated/schemaTypes'
import type { Resolvers } from '../context'
import { laidOver } from '../laidOver'
import { presentOnly } from '../presentOnly'
import { cards, groups, type UserRecord } from '../records'
import { demand } from '../refusal'
import { arrangesCard, creates, isSuperAdmin } from '../rights'
import { resolveAlias } from './alias'
import { cardFor, editedCard, findCard, findCards, visible } from './card'
import { changesFrom } from './changes'
import { addCard, addressFor } from './tree'
import { decidedPart } from './writersChoice'

// Learning paths, what one makes on them, and the platform's own card.

function makeRoad(author: UserRecord, input: ContentCardInput) {
  demand(creates(author, 'rainbow_road'), 'You may not create this.')
  return addCard({
    subtype: 'CUSTOM_RAINBOW_ROAD',
    ...changesFrom(decidedPart(input, 'rainbow_road', true)),
    type: 'rainbow_road',
    url: addressFor(author, input),
    author: author._id,
  })
}

const PLATFORM = 'root'
const platformCard = () => findCard(PLATFORM)

export const roadResolvers: Resolvers = {
  Mutation: {
    createRainbowRoad: (_, { input }, { user }) => makeRoad(user, input),
    updateRainbowRoad(_, { input, before, seen }, { user }) {
      const road = editedCard(user, input.cardID ?? input.cardUrl)
      demand(road.type === 'rainbow_road', 'This is not a path.')
      const store = (sent: typeof input) => changesFrom(sent, road)
      const own = decidedPart(input, road.type, arrangesCard(user, road))
      return cards.update(road._id, laidOver(road, { user, input: own, store, before, seen }))
    },
    updatePlatform(_, { input }, { user }) {
      demand(isSuperAdmin(user), 'Only administrators of the platform can do this.')
      const platform = platformCard() ?? addCard({ type: 'platform', url: PLATFORM })
      const sent = presentOnly<PlatformSettingsInput | null | undefined>(input.platformSettings)
      demand(!sent?.platformGroupOwner || groups.get(sent.platformGroupOwner), 'There is no such group.')
      // What the platform asks is no longer for the group to change that made the form.
      for (const form of sent?.forms ?? []) {
        const card = findCard(form?.formCardUrl)
        if (card) cards.update(card._id, { group: null, author: user._id })
      }
      return cards.update(platform._id, { platformSettings: { ...platform.platformSettings, ...sent } })
    },
  },

  RainbowRoadNode: {
    alias: ({ alias }: { alias?: AliasItemInput | null }, _, { viewer }) => alias && resolveAlias(viewer, alias),
  },
  QuestSettings: {
    creationsChannel: ({ creationsChannelUrl }: QuestSettingsInput, _, { viewer }) => cardFor(viewer, findCard(creationsChannelUrl)),
  },
  CreationItems: {
    // A course that is closed to somebody is none to him.
    course: ({ courseUrl }: CreationItemsInput, _, { viewer }) => visible(viewer, findCards([courseUrl]))[0],
  },
  PlatformForm: {
    formSpecificationSettings: ({ formCardUrl }: PlatformFormInput) => findCard(formCardUrl)?.formSpecificationSettings,
  },
}
