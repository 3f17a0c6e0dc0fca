import type { LibraryByUrlQuery } from 'qv-core/graphql/card/generated/library'
import type { CustomFieldComparator, CustomFieldManager, UpdateCustomFieldsInput } from 'qv-core/graphql/generated/schemaTypes'
import { type AnswerValue, answerTexts, fieldKey, type Question } from '../customStep/answers'
import { canAsk } from '../customStep/questions'
import type { MembershipGroup } from '../useGroupLookup'

/** The origin of a question: the group being joined, a parent group, the library or the platform. */
interface Asker {
  parentUrl: string
  manager: CustomFieldManager
}

export interface SignupQuestion extends Question {
  asker: Asker
  defaultComparator?: CustomFieldComparator | null
  /** If false, the question is asked after the sign-up. */
  showOnSignup?: boolean | null
}

export interface QuestionPage {
  questions: SignupQuestion[]
  isGroupQuestionStep: boolean
}

/** Answers by question key, each with its question. */
export type SignupAnswers = Record<string, { value: AnswerValue; question: SignupQuestion } | undefined>

const PLATFORM = 'root'

function chunk<Element>(list: Element[], size: number): Element[][] {
  return Array.from({ length: Math.ceil(list.length / size) }, (_, index) => list.slice(index * size, (index + 1) * size))
}

type Library = Pick<NonNullable<LibraryByUrlQuery['cardByUrl']>, 'url' | 'library_settings'>

interface QuestionContext {
  isLoggedIn: boolean
  hasRoles: boolean
  library?: Library | null
}

const libraryQuestions = ({ url, library_settings: settings }: Library): SignupQuestion[] =>
  (settings?.customSignupFields ?? []).map((question) => ({ ...question, asker: { parentUrl: url ?? '', manager: 'library' } }))

/** The group's own questions come first, on pages of their own. Questions that visitors answer after the sign-up are left out. */
export function questionPages(
  group: Pick<MembershipGroup, '_id' | 'relevantSignupFields'> | null | undefined,
  { isLoggedIn, hasRoles, library }: QuestionContext,
): QuestionPage[] {
  const groupQuestions = (group?.relevantSignupFields ?? []).flatMap(({ parentGroup, manager, signupFields }) =>
    (signupFields ?? []).map((question) => ({
      ...question,
      asker: { parentUrl: parentGroup?._id ?? PLATFORM, manager: manager ?? 'group' },
    })),
  )
  // Several groups may use the same id, above all for the location. Each of them needs an answer of its own.
  const all = [...groupQuestions, ...(library ? libraryQuestions(library) : [])].map(
    (question): SignupQuestion => ({ ...question, id: `${question.asker.parentUrl} ${fieldKey(question)}` }),
  )
  const shown = all.filter((question) => canAsk(question, hasRoles) && (isLoggedIn || question.showOnSignup !== false))
  // Six to a page, or four if dividing all questions by six leaves fewer than three.
  const size = all.length % 6 < 3 ? 4 : 6
  const isOwn = ({ asker }: SignupQuestion) => asker.parentUrl === group?._id
  return [true, false].flatMap((isGroupQuestionStep) =>
    chunk(
      shown.filter((question) => isOwn(question) === isGroupQuestionStep),
      size,
    ).map((questions) => ({ questions, isGroupQuestionStep })),
  )
}

export const hasMissingAnswers = ({ questions }: QuestionPage, answers: SignupAnswers) =>
  questions.some((question) => question.required && answerTexts(answers[fieldKey(question)]?.value).length === 0)

/** The answers as mutation input, one set for each asker. */
export function answersInput(answers: SignupAnswers): UpdateCustomFieldsInput[] {
  const sets = new Map<string, UpdateCustomFieldsInput & { values: object[] }>()
  for (const [key, answer] of Object.entries(answers)) {
    if (!answer) continue
    const { asker, type, defaultComparator } = answer.question
    const set = sets.get(asker.parentUrl) ?? { ...asker, values: [] }
    const id = key.replace(`${asker.parentUrl} `, '')
    set.values.push({ id, type, comparator: defaultComparator ?? 'MULTI_AND_POS', values: [answer.value].flat() })
    sets.set(asker.parentUrl, set)
  }
  return [...sets.values()]
}
