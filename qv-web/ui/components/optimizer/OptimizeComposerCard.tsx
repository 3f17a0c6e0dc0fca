import { useNewPost } from '../composer/useNewPost'
import { CardSurveys } from './CardSurveys'
import { ConfirmBeforeClosing } from './UnsavedChanges'

/** The surveys about a card that is still being written. The answers are sent with the post. */
export default function OptimizeComposerCard() {
  const { state, chapter, changeSettings } = useNewPost()
  const answers = state.settings.customFields ?? []
  return (
    <CardSurveys
      groupId={chapter?.reference?.groupSource?._id}
      inheritSurveyAnswers={chapter?.inheritSurveyAnswers}
      answers={answers}
      renderUnsaved={() => <ConfirmBeforeClosing />}
      save={(surveyAnswers) =>
        changeSettings({ customFields: [...answers.filter((each) => each?.parentUrl !== surveyAnswers.parentUrl), surveyAnswers] })
      }
    />
  )
}
