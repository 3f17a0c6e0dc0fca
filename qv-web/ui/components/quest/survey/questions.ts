import {
  SurveyQuestionSubtype as Subtype,
  type SurveyQuestionInput,
  SurveyQuestionType as Type,
} from 'qv-core/graphql/generated/schemaTypes'
import type { UserSurveyAnswerFragment } from 'qv-core/graphql/quest/generated/fragments'
import type { ContentCard } from '../../card/contentCard'

// The types of questions, for the screens that ask them and the forms that edit them.

export type SurveyQuestion = NonNullable<ContentCard['surveyQuestions']>[number]
export type StoredAnswer = UserSurveyAnswerFragment

type QuestionField = 'subtype' | 'prompt' | 'useImage' | 'image' | 'range' | 'answers' | 'correctAnswer' | 'skill'

/** The fields of each question type, in the order of the editor. */
export const SURVEY_QUESTION_FIELDS: Record<Type, readonly QuestionField[]> = {
  Image: ['prompt', 'useImage', 'image', 'skill'],
  Text: ['subtype', 'prompt', 'useImage', 'image', 'skill'],
  ImageOrText: ['prompt', 'useImage', 'image', 'skill'],
  Slider: ['subtype', 'prompt', 'useImage', 'image', 'range', 'skill'],
  MultipleChoice: ['prompt', 'useImage', 'image', 'answers', 'correctAnswer', 'skill'],
}

export const SURVEY_QUESTION_SUBTYPES: Partial<Record<Type, readonly Subtype[]>> = {
  Text: [Subtype.ShortAnswer, Subtype.LongAnswer, Subtype.ThreeBoxAnswer],
  Slider: [Subtype.Emotional, Subtype.Numeric],
}

export const SURVEY_QUESTION_TYPE_LABELS: Record<Type, string> = {
  Image: 'Image',
  Text: 'Text',
  ImageOrText: 'Image or Text',
  Slider: 'Slider',
  MultipleChoice: 'Multiple Choice',
}

export const SURVEY_QUESTION_SUBTYPE_LABELS: Record<Subtype, string> = {
  ShortAnswer: 'Short Answer',
  LongAnswer: 'Long Answer',
  ThreeBoxAnswer: 'Three Box Answer',
  Image: 'Image',
  Text: 'Text',
  Emotional: 'Emotional',
  Numeric: 'Numeric',
}

export const questionHasField = (type: Type) => (field: QuestionField) => SURVEY_QUESTION_FIELDS[type].includes(field)

/** A question that is being edited. */
export type SurveyQuestionFormState = SurveyQuestionInput & { type: Type }

export const DEFAULT_SURVEY_QUESTION: SurveyQuestionFormState = { type: Type.Text, subtype: Subtype.ShortAnswer, prompt: '' }

/** A stored question keeps its id, because answers refer to it. */
export const questionToFormState = ({ __typename, ...question }: SurveyQuestion): SurveyQuestionFormState => ({
  ...question,
  type: question.type || Type.Text,
})

/** Changes the type of a question, and its subtype if the new type doesn't have it. A slider gets a range. All other fields stay. */
export function withType(question: SurveyQuestionFormState, type: Type): SurveyQuestionFormState {
  const subtypes = SURVEY_QUESTION_SUBTYPES[type] ?? []
  const subtype = subtypes.find((each) => each === question.subtype) ?? subtypes[0] ?? null
  return { ...question, type, subtype, range: question.range ?? (type === Type.Slider ? [1, 5] : undefined) }
}

export interface ImageOrTextAnswer {
  type: '' | 'image' | 'text'
  value: string
  /** What the user entered before "Answer another way". It is stored with the draft, but never sent. */
  earlier?: { image?: string; text?: string }
}

/** The answer without the parts that belong only to the draft. */
export function toSentAnswer(answer: unknown): unknown {
  if (typeof answer !== 'object' || answer === null || !('earlier' in answer)) return answer
  const { earlier, ...sent } = answer
  return sent
}

const NO_BOXES = ['', '', '']
export const NOTHING_CHOSEN: ImageOrTextAnswer = { type: '', value: '' }
const MIDDLE = 3

type QuestionKind = Pick<SurveyQuestion, 'type' | 'subtype'>

export function defaultAnswer({ type, subtype }: QuestionKind): unknown {
  if (type === Type.Slider) return MIDDLE
  if (type === Type.ImageOrText) return NOTHING_CHOSEN
  return type === Type.Text && subtype === Subtype.ThreeBoxAnswer ? NO_BOXES : ''
}

export const getSliderRange = ({ subtype, range }: Pick<SurveyQuestion, 'subtype' | 'range'>) =>
  subtype === Subtype.Numeric ? { min: range?.[0] ?? 1, max: range?.[1] ?? 5 } : { min: 1, max: 5 }

/** The choices of a question. A blank one is left out, because it would look like no selection. */
export const getChoices = ({ answers }: Pick<SurveyQuestion, 'answers'>) => [
  ...new Set((answers ?? []).filter((answer) => typeof answer === 'string' && answer.trim() !== '')),
]

/** An empty answer doesn't count. 0 is an answer if the slider's range includes it. */
const isAnswer = (answer: unknown, question: SurveyQuestion) =>
  Boolean(answer) || (answer === 0 && question.type === Type.Slider && getSliderRange(question).min <= 0)

/** The stored answers, or else the defaults. */
export const answersForQuestions = (questions: readonly SurveyQuestion[] | null | undefined, stored: readonly StoredAnswer[]) =>
  (questions ?? []).map((question) => {
    const answer = stored.find(({ questionId }) => questionId === question._id)?.answer
    return isAnswer(answer, question) ? answer : defaultAnswer(question)
  })

/** CSS classes by the value of the emotion slider. */
export const EMOTION_CLASSES = ['', 'sad', 'middle-sad', 'middle', 'middle-happy', 'happy']
