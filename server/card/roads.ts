import type {
  AliasItemInput,
  ContentCardInput,
  CreationItemsInput,
  PlatformFormInput,
  PlatformSettingsInput,
  QuestSettingsInput,
} from 'qv-core/graphql/generated/schemaTypes'
import type { Resolvers } from '../api/context'
import { ensure } from '../errors'
import { mergeEdits } from '../input/mergeEdits'
import { withoutNulls } from '../input/withoutNulls'
import { canCreate, canManageCard, isSuperAdmin } from '../permissions'
import { cards, groups, type UserRecord } from '../store/records'
import { resolveStop } from './alias'
import { findCard, findCards, getEditableCard, redactCard, visibleCards } from './card'
import { changesFrom } from './changes'
import { editablePart } from './editableFields'
import { addCard, urlFor } from './tree'

// Roads, the creations made on them, and the platform's settings.

function createRoad(author: UserRecord, input: ContentCardInput) {
  ensure(canCreate(author, 'rainbow_road'), "You can't create this.")
  return addCard({
    subtype: 'CUSTOM_RAINBOW_ROAD',
    ...changesFrom(editablePart(input, 'rainbow_road', true)),
    type: 'rainbow_road',
    url: urlFor(author, input),
    author: author._id,
  })
}

const PLATFORM = 'root'
const platformCard = () => findCard(PLATFORM)

export const roadResolvers: Resolvers = {
  Mutation: {
    createRainbowRoad: (_, { input }, { user }) => createRoad(user, input),
    updateRainbowRoad(_, { input, before, seen }, { user }) {
      const road = getEditableCard(user, input.cardID ?? input.cardUrl)
      ensure(road.type === 'rainbow_road', 'This is not a path.')
      const store = (sent: typeof input) => changesFrom(sent, road)
      const allowedInput = editablePart(input, road.type, canManageCard(user, road))
      return cards.update(road._id, mergeEdits(road, { user, input: allowedInput, store, before, seen }))
    },
    updatePlatform(_, { input }, { user }) {
      ensure(isSuperAdmin(user), 'Only administrators of the platform can do this.')
      const platform = platformCard() ?? addCard({ type: 'platform', url: PLATFORM })
      const sent = withoutNulls<PlatformSettingsInput | null | undefined>(input.platformSettings)
      ensure(!sent?.platformGroupOwner || groups.get(sent.platformGroupOwner), 'There is no such group.')
      // Once the platform uses a form, the group that created it can no longer change it.
      for (const form of sent?.forms ?? []) {
        const card = findCard(form?.formCardUrl)
        if (card) cards.update(card._id, { group: null, author: user._id })
      }
      return cards.update(platform._id, { platformSettings: { ...platform.platformSettings, ...sent } })
    },
  },

  RainbowRoadNode: {
    alias: ({ alias }: { alias?: AliasItemInput | null }, _, { viewer }) => alias && resolveStop(viewer, alias),
  },
  QuestSettings: {
    creationsChannel: ({ creationsChannelUrl }: QuestSettingsInput, _, { viewer }) => redactCard(viewer, findCard(creationsChannelUrl)),
  },
  CreationItems: {
    // A course that the viewer can't access is left out.
    course: ({ courseUrl }: CreationItemsInput, _, { viewer }) => visibleCards(viewer, findCards([courseUrl]))[0],
  },
  PlatformForm: {
    formSpecificationSettings: ({ formCardUrl }: PlatformFormInput) => findCard(formCardUrl)?.formSpecificationSettings,
  },
}
