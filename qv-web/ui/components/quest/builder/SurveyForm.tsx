import { useTranslation } from 'react-i18next'
import { useCardValues } from '../../editing/useCardValues'
import { DescriptionField, PicturesField, TitleField } from './BasicFields'
import { type LessonFormProps, LessonFrame } from './LessonFrame'
import { QuestionsInput } from './SurveyQuestionEditor'

export function SurveyForm(props: LessonFormProps) {
  const { t } = useTranslation()
  const { state, handleUpdateState } = useCardValues()
  const title = t('common:survey_builder', 'Survey Builder')
  const content = (
    <>
      <h3>{title}</h3>
      <PicturesField />
      <TitleField />
      <DescriptionField />
      <p className="field-hint">{t('common:survey_answers_hint', "People answer just for themselves: you won't see their answers.")}</p>
      <QuestionsInput
        name="question"
        label={t('common:questions', 'Questions')}
        questions={state.surveyQuestions}
        onChange={(surveyQuestions) => handleUpdateState({ surveyQuestions })}
      />
    </>
  )
  return <LessonFrame {...props} pages={[{ title, content }]} isReady={Boolean(state.title?.trim())} />
}
