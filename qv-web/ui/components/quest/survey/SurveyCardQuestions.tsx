import { QuestionPager, type QuestionsProps } from './QuestionPager'

interface SurveyCardQuestionsProps extends QuestionsProps {
  /** Whether the last button submits the answers. Otherwise it only closes the survey. */
  canSubmit: boolean
}

export const SurveyCardQuestions = ({ canSubmit, ...props }: SurveyCardQuestionsProps) => (
  <QuestionPager {...props} kind="survey-card-questions" lastText={canSubmit ? 'Submit' : 'Close'} />
)
