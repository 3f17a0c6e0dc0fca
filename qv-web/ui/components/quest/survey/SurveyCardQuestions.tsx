import { QuestionPager, type QuestionsProps } from './QuestionPager'

interface SurveyCardQuestionsProps extends QuestionsProps {
  /** The answers are submitted at the end. */
  isSent: boolean
}

export const SurveyCardQuestions = ({ isSent, ...props }: SurveyCardQuestionsProps) => (
  <QuestionPager {...props} kind="survey-card-questions" lastText={isSent ? 'Submit' : 'Close'} />
)
