import type { CustomFieldType, CustomFieldValue } from 'qv-core/graphql/generated/schemaTypes'
import { folded } from 'qv-core/utilities/searchable'
import type { StoredAnswers } from '../records'

/** One question that both sides answered, and how far the answers agree: from 0 to 1. */
export interface Agreement {
  question: CustomFieldValue
  asked: StoredAnswers
  likeness: number
}

// Their answers say nothing about a person: everybody ticks the same box.
const NOT_COMPARED: (CustomFieldType | null | undefined)[] = ['consent_box', 'uploadFile', 'profile_location', 'profile_organization']

const valuesOf = ({ values }: CustomFieldValue) => new Set((values ?? []).map((value) => folded(value.trim())).filter(Boolean))

function likeness(one: CustomFieldValue, other: CustomFieldValue): number {
  const ours = valuesOf(one)
  const theirs = valuesOf(other)
  const shared = [...ours].filter((value) => theirs.has(value)).length
  return shared / Math.max(ours.size + theirs.size - shared, 1)
}

/** Whether a question may be compared; an answer carries what its writer says of the question. */
export type IsCompared = (asked: StoredAnswers, question: CustomFieldValue) => boolean

type Answers = StoredAnswers[] | null | undefined

export function agreements(own: Answers, others: Answers, isCompared: IsCompared = () => true): Agreement[] {
  const isOpen: IsCompared = (asked, answer) =>
    answer.comparator !== 'NONE' && !NOT_COMPARED.includes(answer.type) && isCompared(asked, answer)
  const answers = new Map(
    (others ?? []).flatMap((asked) => asked.values.filter((answer) => isOpen(asked, answer)).map((answer) => [answer.id, answer] as const)),
  )
  return (own ?? []).flatMap((asked) =>
    asked.values.flatMap((question) => {
      const answer = answers.get(question.id)
      if (!answer || !isOpen(asked, question)) return []
      return valuesOf(answer).size > 0 ? { question, asked, likeness: likeness(question, answer) } : []
    }),
  )
}

/** How well somebody matches, from 0 to 1: equal answers or things in common are each enough, together they count more. */
export function precision(compared: Agreement[], inCommon: number): number {
  const agreed = compared.reduce((sum, each) => sum + each.likeness, 0) / Math.max(compared.length, 1)
  return 1 - (1 - agreed) * (1 - inCommon / (inCommon + 3))
}
