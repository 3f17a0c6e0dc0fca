import type {
  CardMedia,
  CardVoteType,
  MetaItemInput,
  PledgeItemsInput,
  ResearchMeta,
  SurveyQuestionInput,
} from 'qv-core/graphql/generated/schemaTypes'
import { demandDistinctIds, mergeAnswers } from '../customField'
import { presentOnly } from '../presentOnly'
import type { CardRecord } from '../records'
import { safeAddress, safeLink } from '../safeAddress'
import { newId, withIds } from '../store/collection'
import { storedSession } from '../timeAndPlace'
import { storedAlias } from './alias'
import { CARD_MEMBERS, type CardInput, SETTINGS_MEMBERS } from './members'

const PICTURES = {
  mediaThumb: 'thumb',
  mediaIcon: 'icon',
  mediaFavicon: 'favicon',
  mediaWebclip: 'webclip',
  mediaLogoLight: 'logoLight',
  mediaLogoDark: 'logoDark',
} satisfies Record<Extract<keyof CardInput, `media${string}`>, keyof CardMedia>

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null && !Array.isArray(value)

const given = (members: Record<string, unknown>) => Object.fromEntries(Object.entries(members).filter(([, value]) => value !== undefined))

const pick = (input: Partial<CardInput>, names: readonly (keyof CardInput)[]) =>
  given(Object.fromEntries(names.map((name) => [name, input[name]])))

/** The record with what was sent laid over it, or nothing when nothing was sent. */
const over = <Part extends object>(before: Part | null | undefined, sent: Record<string, unknown>): Part | undefined =>
  Object.keys(given(sent)).length > 0 ? ({ ...before, ...given(sent) } as Part) : undefined

/** The same down to the single value: what a part of the settings leaves out stays in it. */
const partsOver = (before: unknown, sent: Record<string, unknown>): Record<string, unknown> => {
  const known = isRecord(before) ? before : {}
  const parts = Object.entries(given(sent)).map(([name, value]) => [name, isRecord(value) ? partsOver(known[name], value) : value])
  return { ...known, ...Object.fromEntries(parts) }
}

const storedCourse = (course: NonNullable<CardRecord['courseItems']> | null | undefined) =>
  course && {
    ...course,
    levels: withIds(course.levels)?.map((level) => ({
      ...level,
      steps: withIds(level.steps),
      preSurvey: withIds(level.preSurvey),
      postSurvey: withIds(level.postSurvey),
    })),
  }

const storedPledges = ({ _id, pledge_key: keys }: PledgeItemsInput, before: CardRecord['pledgeItems']) => ({
  _id: _id ?? before?._id ?? newId(),
  pledgeKeys: (keys ?? []).flatMap((key) => (key ? { ...key, _id: key._id || newId() } : [])),
})

/** The publication's data comes as a list of named values. */
function storedMeta(items: readonly (MetaItemInput | null)[], before: ResearchMeta | null | undefined): ResearchMeta {
  const sent = items.flatMap((item) => (item ? [[item.name, item.values ?? item.value]] : []))
  return { ...before, ...Object.fromEntries(sent) }
}

const storedVotes = (types: readonly (CardVoteType | null)[]) =>
  Object.fromEntries((['QUALITY', 'RELEVANCE', 'SENTIMENT'] as const).map((type) => [type, { active: types.includes(type) }]))

function storedLabel({ labelText, removeLabel }: Partial<CardInput>, before: CardRecord['label']): CardRecord['label'] {
  if (removeLabel || labelText === null) return null
  return labelText === undefined ? undefined : { type: 'PLAIN', ...before, text: labelText }
}

/** Sign-up questions are changed by their id: what a form doesn't know of them stays. */
function storedSignupFields(sent: CardInput['customSignupFields'], settings: CardRecord['library_settings']) {
  return sent?.map((field) => ({ ...settings?.customSignupFields?.find(({ id }) => id && id === field?.id), ...field }))
}

/** The changes that an input makes to a card, or to none yet. What it leaves out stays as it is. */
export function changesFrom(sent: Partial<CardInput>, card?: CardRecord): Partial<CardRecord> {
  const input = presentOnly<Partial<CardInput>>(sent)
  demandDistinctIds(input.customSignupFields)
  demandDistinctIds(input.formSpecificationSettings?.form?.fields)
  return given({
    ...pick(input, CARD_MEMBERS),
    // A place of 0 or none would throw the card out of its order.
    rankOrder: input.rankOrder || undefined,
    links: over(card?.links, { source: input.link && safeLink(input.link), title: input.linkTitle, openInModal: input.openInModal }),
    media: over(
      card?.media,
      Object.fromEntries(Object.entries(PICTURES).map(([name, place]) => [place, storedPicture(input[name as keyof typeof PICTURES])])),
    ),
    date: over(card?.date, { hide_display: input.hideDate }),
    label: storedLabel(input, card?.label),
    library_settings: over(card?.library_settings, {
      ...pick(input, SETTINGS_MEMBERS),
      customSignupFields: storedSignupFields(input.customSignupFields, card?.library_settings),
    }),
    aliases: input.aliases === null ? [] : input.aliases?.map((alias) => storedAlias(alias!)),
    vote_settings: input.voteTypes && storedVotes(input.voteTypes as CardVoteType[]),
    customFields: input.customFields && mergeAnswers(card?.customFields, input.customFields),
    surveyQuestions: withIds(input.surveyQuestions as SurveyQuestionInput[]),
    courseItems: storedCourse(input.courseItems as CardRecord['courseItems']),
    pledgeItems: input.pledgeItems && storedPledges(input.pledgeItems, card?.pledgeItems),
    postingSettings: input.postingSettings && { ...card?.postingSettings, ...input.postingSettings },
    mobilizationSettings: input.mobilizationSettings && { ...card?.mobilizationSettings, ...input.mobilizationSettings },
    rainbowRoadSettings: input.rainbowRoadSettings && partsOver(card?.rainbowRoadSettings, { ...input.rainbowRoadSettings }),
    meta: input.meta && { research: storedMeta(input.meta as MetaItemInput[], card?.meta?.research) },
    eventOverviewDetails: storedSession(input.eventOverviewDetails, card?.eventOverviewDetails),
    eventSettings: storedSession(input.eventSettings, card?.eventSettings),
    timeAndPlaceSettings: withIds(input.timeAndPlaceSettings?.flatMap((session) => storedSession(session) ?? [])),
  })
}

const storedPicture = (address: string | null | undefined) => (address ? safeAddress(address) : address)
