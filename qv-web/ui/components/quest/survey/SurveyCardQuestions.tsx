import { QuestionPager, type QuestionsProps } from './QuestionPager'

interface SurveyCardQuestionsProps extends QuestionsProps {
  /** Whether the last button submits the answers. Otherwise it only closes the survey. */
  isSent: boolean
}

export const SurveyCardQuestions = ({ isSent, ...props }: SurveyCardQuestionsProps) => (
  <QuestionPager {...props} kind="survey-card-questions" lastText={isSent ? 'Submit' : 'Close'} />
)
