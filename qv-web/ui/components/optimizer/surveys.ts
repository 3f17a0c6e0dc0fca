import { getDomainBranding } from 'qv-core/config/brandedConfig'
import type { ContentCardPlatformFragment } from 'qv-core/graphql/card/generated/fragments'
import type { CustomFieldValueInput, CustomSignupField, UpdateCustomFieldsInput } from 'qv-core/graphql/generated/schemaTypes'
import type { GroupOptimizerDataFragment } from 'qv-core/graphql/user/generated/fragments'
import { compact } from 'qv-core/utilities/objects'
import type { AnswerValue } from '../account/customStep/answers'
import { PROFILE_TYPES } from '../account/customStep/questions'

export type SurveySubject = 'person' | 'group' | 'card'

/** Questions whose answers are used to match people, groups and cards. */
export interface Survey {
  /** The `_id` of the group that asks, or "root" for the platform. */
  parentUrl: string
  manager: 'group' | 'platform'
  title?: string | null
  description?: string | null
  picture?: string | null
  fields: readonly CustomSignupField[]
}

export type Value = CustomFieldValueInput

/** Answers as they come from the server, or as they will be sent. */
export interface AnswerSet extends Pick<UpdateCustomFieldsInput, 'manager' | 'parentUrl'> {
  parentGroup?: { _id: string } | null
  values?: readonly (Value | null | undefined)[] | null
}
/** The answers to one survey, as they are sent. */
export interface SurveyAnswers extends Pick<Survey, 'parentUrl' | 'manager'> {
  values: Value[]
}
export type Answers = readonly (AnswerSet | null | undefined)[] | null | undefined

type Groups = readonly (GroupOptimizerDataFragment | null | undefined)[] | null | undefined

/** The surveys of groups that give recommendations, without duplicates. */
export function getGroupSurveys(groups: Groups): Survey[] {
  const groupsWithSurvey = compact(groups ?? []).filter(({ settings }) => settings?.recommendations && settings.customSignupFields?.length)
  return [...new Map(groupsWithSurvey.map((group) => [group._id, group])).values()].map(({ _id, profile, settings }) => ({
    parentUrl: _id,
    manager: 'group',
    title: profile?.full_name,
    description: profile?.short_bio,
    picture: profile?.picture,
    fields: settings?.customSignupFields ?? [],
  }))
}

type Platform = Pick<ContentCardPlatformFragment, 'platformSettings'> & {
  title?: string | null
  body?: string | null
  media?: { thumb?: string | null } | null
}

export function getPlatformSurvey(platform: Platform | null | undefined): Survey | undefined {
  const fields = platform?.platformSettings?.forms?.[0]?.formSpecificationSettings?.form?.fields
  if (!fields?.length) return undefined
  return {
    parentUrl: 'root',
    manager: 'platform',
    title: getDomainBranding().siteName ?? platform?.title,
    description: platform?.body,
    picture: platform?.media?.thumb,
    fields,
  }
}

/** The stored answers to a survey. */
export function getAnswers({ manager, parentUrl }: Pick<Survey, 'parentUrl' | 'manager'>, answers: Answers): Value[] {
  const set = answers?.find((each) =>
    manager === 'platform' ? each?.manager === manager : (each?.parentGroup?._id ?? each?.parentUrl) === parentUrl,
  )
  return compact(set?.values ?? []).map(({ id, values, type }) => ({ id, values, type }))
}

/** New answers replace earlier ones. */
export const withAnswers = (answers: readonly Value[], newAnswers: readonly Value[]): Value[] => [
  ...answers.filter(({ id }) => !newAnswers.some((each) => each.id === id)),
  ...newAnswers,
]

export const toValue = (id: string, value: AnswerValue, type: Value['type']): Value => ({ id, values: [value].flat(), type })

/** Only people are asked for a location and an organization. */
export const getAskedFields = ({ fields }: Survey, answering: SurveySubject) =>
  answering === 'person' ? fields : fields.filter(({ type }) => !PROFILE_TYPES.includes(type))

export function getPercentComplete(survey: Survey, { length: answered }: readonly Value[], answering: SurveySubject): number {
  const asked = getAskedFields(survey, answering).length
  return (answered / (asked || answered + 1)) * 100
}
