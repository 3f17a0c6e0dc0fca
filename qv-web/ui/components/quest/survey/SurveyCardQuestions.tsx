import { QuestionPager, type QuestionsProps } from './QuestionPager'

interface SurveyCardQuestionsProps extends QuestionsProps {
  /** Somebody gets the answers. */
  isSent: boolean
}

/** The questions of a survey. */
export const SurveyCardQuestions = ({ isSent, ...props }: SurveyCardQuestionsProps) => (
  <QuestionPager {...props} kind="survey-card-questions" lastText={isSent ? 'Submit' : 'Close'} />
)
