import type { CustomFieldComparator, CustomFieldValue, CustomSignupField, GeoPoint } from 'qv-core/graphql/generated/schemaTypes'
import { foldText } from 'qv-core/rules/searchText'
import { milesBetween } from '../event/sessions'
import { questionSetKey } from '../people/customFields'
import type { StoredAnswers, StoredProfile } from '../store/records'

/** The parts of a person or a card that are compared. The answers to some questions are fields of the profile. */
export type Comparable = Pick<StoredProfile, 'customFields' | 'location' | 'organization'>

/** A question that both sides have answered, with the similarity of their answers from 0 to 1. */
export interface ComparedAnswer {
  question: CustomFieldValue
  answerSet: StoredAnswers
  similarity: number
  /** How much this question counts in relation to the others. */
  weight: number
}

/** Finds the questions to which a set of answers belongs. They define how answers are compared. */
export type FindQuestions = (answerSet: StoredAnswers) => readonly CustomSignupField[]

function valuesOf(side: Comparable, { type, values }: CustomFieldValue): Set<string> {
  const answers = (values ?? []).map((value) => foldText(value.trim())).filter(Boolean)
  if (type === 'profile_organization') return new Set(answers.length > 0 && side.organization ? [side.organization] : [])
  return new Set(answers)
}

/** At this distance, people count as neither near nor far. */
const NEUTRAL_MILES = 50

function proximity(one: Comparable, other: Comparable): number | undefined {
  const points = [one, other].map(({ location }) => location?.location).filter((point): point is GeoPoint => Boolean(point?.coordinates))
  return points.length === 2 ? NEUTRAL_MILES / (NEUTRAL_MILES + milesBetween(points[0], points[1])) : undefined
}

/** Used if the question doesn't say how to compare its answers. Everybody gives the same consent, so that isn't compared. */
const fallbackComparator = ({ type }: CustomFieldValue): CustomFieldComparator =>
  type === 'consent_box' || type?.startsWith('profile_') ? 'NONE' : 'MULTI_AND_POS'

/** Questions can be linked, to match what one person needs with what another offers. */
const partnerOf = (id: string | null | undefined, questions: readonly CustomSignupField[]) =>
  questions.find((each) => each.id === id)?.siblingId || questions.find(({ siblingId }) => siblingId && siblingId === id)?.id || id

export function compareAnswers(own: Comparable, other: Comparable, findQuestions: FindQuestions = () => []): ComparedAnswer[] {
  // Anybody can create a question with the same id, so the key also contains who asked it.
  const keyOf = (answerSet: StoredAnswers, question: string | null | undefined) => `${questionSetKey(answerSet)} ${question}`
  const answers = new Map((other.customFields ?? []).flatMap((set) => set.values.map((each) => [keyOf(set, each.id), each] as const)))

  return (own.customFields ?? []).flatMap((answerSet) => {
    const questions = findQuestions(answerSet)
    return answerSet.values.flatMap((question) => {
      const answer = answers.get(keyOf(answerSet, partnerOf(question.id, questions)))
      const { defaultComparator, weight } = questions.find(({ id }) => id === question.id) ?? {}
      if (!answer || question.type === 'uploadFile') return []
      // The current setting of the question takes precedence. An answer only contains the setting from the time when it was given.
      const wasExcluded = [question, answer].some(({ comparator }) => comparator === 'NONE')
      const rule = defaultComparator ?? (wasExcluded ? 'NONE' : fallbackComparator(question))
      if (rule === 'NONE') return []

      const [ownValues, otherValues] = [valuesOf(own, question), valuesOf(other, answer)]
      if (otherValues.size === 0) return []
      const compared = { question, answerSet, weight: weight ?? 0.5 }
      if (question.type === 'profile_location') {
        const closeness = ownValues.size > 0 ? proximity(own, other) : undefined
        return closeness === undefined ? [] : { ...compared, similarity: rule === 'PROXIMITY_FAR' ? 1 - closeness : closeness }
      }
      const shared = [...ownValues].filter((value) => otherValues.has(value)).length
      const all = ownValues.size + otherValues.size - shared
      return { ...compared, similarity: rule === 'MULTI_OR_POS' ? Math.min(shared, 1) : shared / Math.max(all, 1) }
    })
  })
}

/** How well a candidate matches, from 0 to 1. Similar answers and things in common both raise it. */
export function precision(compared: ComparedAnswer[], inCommon: number): number {
  const total = compared.reduce((sum, { weight }) => sum + weight, 0)
  const agreed = total > 0 ? compared.reduce((sum, { similarity, weight }) => sum + similarity * weight, 0) / total : 0
  return 1 - (1 - agreed) * (1 - inCommon / (inCommon + 3))
}
