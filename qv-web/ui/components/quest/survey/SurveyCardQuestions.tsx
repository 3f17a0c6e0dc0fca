import { QuestionPager, type QuestionsProps } from './QuestionPager'

/** The questions of a survey. */
export const SurveyCardQuestions = (props: QuestionsProps) => (
  <QuestionPager {...props} kind="survey-card-questions" lastText={props.disabled ? 'Close' : 'Submit'} />
)
