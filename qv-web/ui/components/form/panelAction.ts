import type { Answers, PanelActionSpec, PanelConditionSpec, PredicateSpec, QuestionPanelSpec } from './formSchema'

const isPresent = (answer: unknown) => answer !== undefined && answer !== null

type Test = (answer: never, value: never) => boolean

const equals: Test = (answer, value) => answer === value

const TESTS: Record<NonNullable<PredicateSpec['type']>, Test> = {
  EXISTS: isPresent,
  DOES_NOT_EXIST: (answer) => !isPresent(answer),
  EQUALS: equals,
  NOT_EQUALS: (answer, value) => answer !== value,
  GREATER_THAN: (answer, value) => isPresent(answer) && answer > value,
  GREATER_THAN_OR_EQUALS: (answer, value) => isPresent(answer) && answer >= value,
  LESS_THAN: (answer, value) => isPresent(answer) && answer < value,
  LESS_THAN_OR_EQUALS: (answer, value) => isPresent(answer) && answer <= value,
}

export const evaluatePredicates = (predicates: readonly PredicateSpec[] = [], answers: Answers) =>
  predicates.every(({ questionId, type = 'EQUALS', value }) => (TESTS[type] ?? equals)(answers[questionId] as never, value as never))

const isConditionMet = ({ predicates, questionId = '', value }: PanelConditionSpec, answers: Answers) =>
  Array.isArray(predicates) ? evaluatePredicates(predicates, answers) : answers[questionId] === value

/** The main button's action: the last matching condition wins. */
export const choosePanelAction = ({ default: defaultAction = {}, conditions = [] }: QuestionPanelSpec['action'] = {}, answers: Answers) =>
  conditions.findLast((condition) => isConditionMet(condition, answers)) ?? (defaultAction as PanelActionSpec)
