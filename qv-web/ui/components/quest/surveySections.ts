import type { GroupByIdQuery } from 'qv-core/graphql/user/generated/queries'

/** A question with its answers. */
export interface SurveySection {
  type?: string | null
  prompt?: string | null
  values: readonly string[]
}

type Group = Pick<NonNullable<GroupByIdQuery['groupById']>, 'profile' | 'relevantSignupFields'>

const NOTHING_YET: SurveySection = {
  type: 'paragraph',
  prompt: 'Optimize Your Group',
  values: ['There is no survey data available for this group. Optimize your group and it will show up here!'],
}

/** The answers that a group has given about itself, with their questions. */
export function getSurveySections(group: Group | null | undefined): SurveySection[] {
  const answers = (group?.profile?.customFields ?? []).flatMap((set) => set?.values ?? []).filter((answer) => answer !== null)
  const questions = (group?.relevantSignupFields ?? []).flatMap((set) => set?.signupFields ?? [])
  if (answers.length === 0) return [NOTHING_YET]
  return answers.map(({ id, type, values }) => ({
    type,
    values: values ?? [],
    prompt: questions.find((question) => question?.id === id)?.prompt,
  }))
}
