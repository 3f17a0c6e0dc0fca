import type { ContentCardPlatformFragment } from 'qv-core/graphql/card/generated/fragments'
import type { CustomFieldValueInput, CustomSignupField, UpdateCustomFieldsInput } from 'qv-core/graphql/generated/schemaTypes'
import type { GroupOptimizerDataFragment } from 'qv-core/graphql/user/generated/fragments'
import { compact } from 'qv-core/utilities/objects'
import type { AnswerValue } from '../account/customStep/answers'

/** Questions whose answers bring together people, groups and cards. */
export interface Survey {
  /** Who asks: the `_id` of a group, or "root" for the platform. */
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
export type Answers = readonly (AnswerSet | null | undefined)[] | null | undefined

type Groups = readonly (GroupOptimizerDataFragment | null | undefined)[] | null | undefined

/** The surveys of the groups that match people, each once. */
export function getGroupSurveys(groups: Groups): Survey[] {
  const asking = compact(groups ?? []).filter(({ settings }) => settings?.recommendations && settings.customSignupFields?.length)
  return [...new Map(asking.map((group) => [group._id, group])).values()].map(({ _id, profile, settings }) => ({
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
    title: platform?.title,
    description: platform?.body,
    picture: platform?.media?.thumb,
    fields,
  }
}

/** What is stored of the answers to a survey. */
export function getAnswers({ manager, parentUrl }: Survey, answers: Answers): Value[] {
  const set = answers?.find((each) =>
    manager === 'platform' ? each?.manager === manager : (each?.parentGroup?._id ?? each?.parentUrl) === parentUrl,
  )
  return compact(set?.values ?? []).map(({ id, values, type }) => ({ id, values, type }))
}

/** The answers with those that have just been given in place of the earlier ones. */
export const withAnswers = (answers: readonly Value[], given: readonly Value[]): Value[] => [
  ...answers.filter(({ id }) => !given.some((each) => each.id === id)),
  ...given,
]

export const toValue = (id: string, value: AnswerValue, type: Value['type']): Value => ({ id, values: [value].flat(), type })

// Old groups ask for the name and the mail first, which says nothing about a match.
const NOT_FOR_MATCHING: readonly unknown[] = ['cf_0_2', 'cf_1_3']

/** A card has neither a name nor a mail of its own. */
export const getCardFields = (fields: Survey['fields']) => fields.filter(({ id }) => !NOT_FOR_MATCHING.includes(id))

/** How much of a survey is answered. */
export function getPercentComplete({ fields }: Survey, { length: answered }: readonly Value[]): number {
  const asked = new Set(getCardFields(fields).map(({ id }) => id)).size
  return (answered / (asked || answered + 1)) * 100
}
