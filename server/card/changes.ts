import type {
  CardMedia,
  CardVoteType,
  MetaItemInput,
  PledgeItemsInput,
  ResearchMeta,
  SurveyQuestionInput,
} from 'qv-core/graphql/generated/schemaTypes'
import { toStoredSession } from '../event/sessions'
import { safeLink, safeUrl } from '../input/safeUrl'
import { withoutNulls } from '../input/withoutNulls'
import { ensureDistinctIds, mergeAnswers } from '../people/customFields'
import { newId, withIds } from '../store/collection'
import type { CardRecord } from '../store/records'
import { toStoredAlias } from './alias'
import { CARD_FIELD_NAMES, type CardInput, SETTINGS_FIELD_NAMES } from './inputFields'

const PICTURES = {
  mediaThumb: 'thumb',
  mediaIcon: 'icon',
  mediaFavicon: 'favicon',
  mediaWebclip: 'webclip',
  mediaLogoLight: 'logoLight',
  mediaLogoDark: 'logoDark',
} satisfies Record<Extract<keyof CardInput, `media${string}`>, keyof CardMedia>

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null && !Array.isArray(value)

const definedOnly = (members: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(members).filter(([, value]) => value !== undefined))

const pick = (input: Partial<CardInput>, names: readonly (keyof CardInput)[]) =>
  definedOnly(Object.fromEntries(names.map((name) => [name, input[name]])))

/** The stored object with the sent values merged in, or undefined if nothing was sent. */
const mergePart = <Part extends object>(before: Part | null | undefined, sent: Record<string, unknown>): Part | undefined =>
  Object.keys(definedOnly(sent)).length > 0 ? ({ ...before, ...definedOnly(sent) } as Part) : undefined

/** Merges nested objects as well: values that weren't sent are kept at every level. */
const mergeDeep = (before: unknown, sent: Record<string, unknown>): Record<string, unknown> => {
  const stored = isRecord(before) ? before : {}
  const parts = Object.entries(definedOnly(sent)).map(([name, value]) => [name, isRecord(value) ? mergeDeep(stored[name], value) : value])
  return { ...stored, ...Object.fromEntries(parts) }
}

const toStoredCourse = (course: NonNullable<CardRecord['courseItems']> | null | undefined) =>
  course && {
    ...course,
    levels: withIds(course.levels)?.map((level) => ({
      ...level,
      steps: withIds(level.steps),
      preSurvey: withIds(level.preSurvey),
      postSurvey: withIds(level.postSurvey),
    })),
  }

const toStoredPledges = ({ _id, pledge_key: keys }: PledgeItemsInput, before: CardRecord['pledgeItems']) => ({
  _id: _id ?? before?._id ?? newId(),
  pledgeKeys: (keys ?? []).flatMap((key) => (key ? { ...key, _id: key._id || newId() } : [])),
})

/** The client sends a publication's data as a list of named values. */
function toStoredMeta(items: readonly (MetaItemInput | null)[], before: ResearchMeta | null | undefined): ResearchMeta {
  const sent = items.flatMap((item) => (item ? [[item.name, item.values ?? item.value]] : []))
  return { ...before, ...Object.fromEntries(sent) }
}

const toStoredVotes = (types: readonly (CardVoteType | null)[]) =>
  Object.fromEntries((['QUALITY', 'RELEVANCE', 'SENTIMENT'] as const).map((type) => [type, { active: types.includes(type) }]))

function toStoredLabel({ labelText, removeLabel }: Partial<CardInput>, before: CardRecord['label']): CardRecord['label'] {
  if (removeLabel || labelText === null) return null
  return labelText === undefined ? undefined : { type: 'PLAIN', ...before, text: labelText }
}

/** Sign-up questions are matched by id. Properties that the form didn't send are kept. */
function toStoredSignupFields(sent: CardInput['customSignupFields'], settings: CardRecord['library_settings']) {
  return sent?.map((field) => ({ ...settings?.customSignupFields?.find(({ id }) => id && id === field?.id), ...field }))
}

/** Converts an input to changes of a card, or to the content of a new one. Fields that weren't sent don't change. */
export function changesFrom(sent: Partial<CardInput>, card?: CardRecord): Partial<CardRecord> {
  const input = withoutNulls<Partial<CardInput>>(sent)
  ensureDistinctIds(input.customSignupFields)
  ensureDistinctIds(input.formSpecificationSettings?.form?.fields)
  return definedOnly({
    ...pick(input, CARD_FIELD_NAMES),
    // 0 counts as no position, which would remove the card from the order.
    rankOrder: input.rankOrder || undefined,
    links: mergePart(card?.links, { source: input.link && safeLink(input.link), title: input.linkTitle, openInModal: input.openInModal }),
    media: mergePart(
      card?.media,
      Object.fromEntries(Object.entries(PICTURES).map(([name, field]) => [field, toStoredPicture(input[name as keyof typeof PICTURES])])),
    ),
    date: mergePart(card?.date, { hide_display: input.hideDate }),
    label: toStoredLabel(input, card?.label),
    library_settings: mergePart(card?.library_settings, {
      ...pick(input, SETTINGS_FIELD_NAMES),
      customSignupFields: toStoredSignupFields(input.customSignupFields, card?.library_settings),
    }),
    aliases: input.aliases === null ? [] : input.aliases?.map((alias) => toStoredAlias(alias!)),
    vote_settings: input.voteTypes && toStoredVotes(input.voteTypes as CardVoteType[]),
    customFields: input.customFields && mergeAnswers(card?.customFields, input.customFields),
    surveyQuestions: withIds(input.surveyQuestions as SurveyQuestionInput[]),
    courseItems: toStoredCourse(input.courseItems as CardRecord['courseItems']),
    pledgeItems: input.pledgeItems && toStoredPledges(input.pledgeItems, card?.pledgeItems),
    postingSettings: input.postingSettings && { ...card?.postingSettings, ...input.postingSettings },
    mobilizationSettings: input.mobilizationSettings && { ...card?.mobilizationSettings, ...input.mobilizationSettings },
    rainbowRoadSettings: input.rainbowRoadSettings && mergeDeep(card?.rainbowRoadSettings, { ...input.rainbowRoadSettings }),
    meta: input.meta && { research: toStoredMeta(input.meta as MetaItemInput[], card?.meta?.research) },
    eventOverviewDetails: toStoredSession(input.eventOverviewDetails, card?.eventOverviewDetails),
    eventSettings: toStoredSession(input.eventSettings, card?.eventSettings),
    timeAndPlaceSettings: withIds(input.timeAndPlaceSettings?.flatMap((session) => toStoredSession(session) ?? [])),
  })
}

const toStoredPicture = (url: string | null | undefined) => (url ? safeUrl(url) : url)
