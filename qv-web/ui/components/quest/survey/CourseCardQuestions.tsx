import { QuestionPager, type QuestionsProps } from './QuestionPager'

interface CourseCardQuestionsProps extends QuestionsProps {
  submitText: string
  /** Leaves the first question. */
  goBack(): void
}

/** The questions around a level of a course. */
export const CourseCardQuestions = ({ submitText, goBack, ...props }: CourseCardQuestionsProps) => (
  <QuestionPager {...props} kind="course-card-questions" lastText={props.disabled ? 'Continue' : submitText} leave={goBack} hideSingleDot />
)
