import { QuestionPager, type QuestionsProps } from './QuestionPager'

interface CourseCardQuestionsProps extends QuestionsProps {
  submitText: string
  /** Called by the back button of the first question. */
  goBack(): void
}

/** The questions before and after a level of a course. */
export const CourseCardQuestions = ({ submitText, goBack, ...props }: CourseCardQuestionsProps) => (
  <QuestionPager {...props} kind="course-card-questions" lastText={props.disabled ? 'Continue' : submitText} leave={goBack} hideSingleDot />
)
