import type { ApolloClient } from '@apollo/client'
import { ValidateGroupShortcode } from 'qv-core/graphql/user/generated/queries'
import { getActiveQuestionsFromQuestionSets, isSameChoice } from './answers'
import { ensureParameter } from './ensureParameter'
import type { Answers, QuestionSetSpec, ValidationSpec } from './formSchema'

// biome-ignore lint/suspicious/noExplicitAny: each check has its own types for the answer and its parameters, which come from schemas
type Check = (answer: any, ...paramsAndAnswers: any[]) => unknown

const isBlank = (value: unknown) => typeof value === 'string' && !value.trim()
const isMissing = (value: unknown) => value === null || value === undefined || isBlank(value)

interface ActionItem {
  title?: unknown
  timeUnit?: number | string
}

interface TimeAndPlace {
  date?: unknown
  startTime?: unknown
  endTime?: unknown
  location?: { formatted_address?: unknown; location?: { latitude?: unknown; longitude?: unknown } | null } | null
  link?: string | null
}

const isPlace = (place: TimeAndPlace['location']) =>
  !!place?.location && place.formatted_address !== null && place.location.latitude !== null && place.location.longitude !== null

/** Built-in validators, and those that features add. Each gets the answer, the schema's parameters and all answers. */
export const extraValidators = {
  isNotEmptyString: (answer?: unknown) => !!answer && !!String(answer).trim(),

  isMinMaxLength: (answer: string | unknown[] | undefined, min: number, max: number) =>
    !!answer && answer.length >= min && answer.length <= max,

  isLength: (answer: string | unknown[] | undefined, min: number) => !!answer && answer.length >= min,

  isAccepted: (answer: unknown, expected: unknown) => isSameChoice(answer, expected),

  isAllIn: (answer: unknown[] | undefined, allowed: unknown[]) => !!answer?.every((value) => allowed.includes(value)),

  /** Only the last entry is validated. */
  locationValidation(answer?: TimeAndPlace[]) {
    const last = answer?.at(-1)
    if (!last || last.date === null || last.startTime === null || last.endTime === null) return false
    return isPlace(last.location) || (last.link !== null && !isBlank(last.link))
  },

  actionItemsInputValidation: (answer: ActionItem[]) =>
    answer.every(
      ({ title: _title, ...item }) => !Object.values(item).some(isMissing) && !(Number.parseInt(String(item.timeUnit), 10) <= 0),
    ),

  /** Whether the code is still free. A group's own code is valid in its edit form. */
  async groupCodeValidation(answer: string | undefined, _label: string, client: ApolloClient, answers: Answers) {
    if (answer && answer === answers.alreadyValidShortCode) return true
    if (isMissing(answer)) return false
    try {
      const { data } = await client.query({ query: ValidateGroupShortcode, variables: { shortCode: answer! } })
      return data?.validateGroupShortcode === true
    } catch {
      return false
    }
  },
} satisfies Record<string, Check>

const LIBRARY_CHECK = /^(is[A-Z]\w*|contains|equals|matches)$/

/** The "validator" library is loaded when a form first needs it. */
async function findLibraryCheck(type: string): Promise<Check | undefined> {
  if (!LIBRARY_CHECK.test(type)) return undefined
  const { default: library } = await import('validator')
  const check = (library as unknown as Record<string, Check>)[type]
  return check && ((answer, ...params) => check(String(answer ?? ''), ...params))
}

/** Replaces `{questionId}` with the answer to that question. An unclosed brace is removed together with the text after it. */
const fillPlaceholders = (text: string, answers: Answers) =>
  text.replace(/\{([^}]*)(\}?)|\}/g, (_found, name = '', end = '}') => (end ? String(answers[name.replaceAll('{', '')] ?? '') : ''))

export async function validateAnswer(answer: unknown, { type, params = [] }: ValidationSpec, answers: Answers): Promise<boolean> {
  const filledParams = params.map((param) => (typeof param === 'string' ? fillPlaceholders(param, answers) : param))
  if (Object.hasOwn(extraValidators, type)) {
    const check: Check = extraValidators[type as keyof typeof extraValidators]
    return !!(await check(answer, ...filledParams, answers))
  }
  const check = await findLibraryCheck(type)
  if (!check) throw new Error(`Vornacle: Attempted to validate for undefined method "${type}"`)
  return !!check(answer, ...filledParams)
}

export async function findFailedValidations(answer: unknown, validations: readonly ValidationSpec[], answers: Answers) {
  const results = await Promise.all(validations.map((validation) => validateAnswer(answer, validation, answers)))
  return validations.filter((_validation, index) => !results[index])
}

/** Failed validations of all active questions, by question id. */
export async function getQuestionPanelInvalidQuestions(questionSets: readonly QuestionSetSpec[], answers: Answers) {
  const questions = getActiveQuestionsFromQuestionSets(questionSets, answers)
  const failed = await Promise.all(
    questions.map(async ({ questionId, validations = [] }) => {
      return [questionId, await findFailedValidations(answers[questionId], validations, answers)] as const
    }),
  )
  return Object.fromEntries(failed.filter(([, validations]) => validations.length))
}

export function addValidationMethod(name: string, check: Check) {
  ensureParameter(name, 'First', 'addValidationMethod', 'string')
  ensureParameter(check, 'Second', 'addValidationMethod', 'function')
  Object.assign(extraValidators, { [name]: check })
}

export function addValidationMethods(checks: Record<string, Check>) {
  ensureParameter(checks, 'First', 'addValidationMethods', 'object')
  for (const [name, check] of Object.entries(checks)) addValidationMethod(name, check)
}
