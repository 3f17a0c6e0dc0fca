import type { CardFormFragment } from 'qv-core/graphql/card/generated/recordFragments'
import type { CustomFieldValueInput } from 'qv-core/graphql/generated/schemaTypes'
import { compact } from 'qv-core/utilities/objects'
import { isEmptyOrValidUrl } from '../../../dsc/link/linkTarget'
import { fieldKey } from '../../account/customStep/answers'

export type FormQuestion = NonNullable<CardFormFragment['fields']>[number]

export interface FormStep {
  name?: string | null
  fields: FormQuestion[]
}

/** Answers by question key. */
export type FormAnswers = Readonly<Record<string, string>>

/** The questions of a form by group. In a form without groups, all questions are required. */
export function getFormSteps({ fields, fieldGroups, required }: CardFormFragment): FormStep[] {
  if (!fieldGroups?.length) return [{ fields: (fields ?? []).map((field) => ({ ...field, required: true })) }]
  return fieldGroups.map(({ groupName, fieldIds }) => ({
    name: groupName,
    fields: compact((fieldIds ?? []).map((id) => fields?.find((field) => field.id === id))).map((field) => ({
      ...field,
      required: required?.includes(field.id ?? '') || field.required,
    })),
  }))
}

/** The answer to a question. A slider that the user hasn't moved has its first value. */
export const answerTo = (question: FormQuestion, answers: FormAnswers) =>
  answers[fieldKey(question)] ?? (question.type === 'numberslider' ? '1' : '')

/** Whether this form supports the question. */
export const isSupported = ({ type, options }: FormQuestion) =>
  type === 'uploadFile'
    ? Boolean(options?.some((kind) => kind === 'image' || kind === 'document'))
    : ['shortanswer', 'paragraph', 'dropdown', 'numberslider'].includes(type ?? '')

/** Whether the answer must be a URL. The employer's name links to it. */
export const asksForUrl = (question: FormQuestion) => fieldKey(question) === 'employerWebsite'

const isAnswered = (question: FormQuestion, answer: string) =>
  (!question.required || answer.trim() !== '') && (!asksForUrl(question) || isEmptyOrValidUrl(answer))

export const isComplete = (questions: readonly FormQuestion[], answers: FormAnswers) =>
  questions.every((question) => !isSupported(question) || isAnswered(question, answerTo(question, answers)))

export const toAnswerValues = (questions: readonly FormQuestion[], answers: FormAnswers): CustomFieldValueInput[] =>
  questions.map((question) => ({
    id: fieldKey(question),
    type: question.type,
    comparator: question.defaultComparator,
    values: compact([answerTo(question, answers)]),
  }))
