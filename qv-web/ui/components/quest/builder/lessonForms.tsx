import type { TFunction } from 'i18next'
import type { ComponentType } from 'react'
import { useTranslation } from 'react-i18next'
import { CARD_COURSE, CARD_CREATION, CARD_SURVEY } from '../../card/cardTypes'
import type { CardEditState } from '../../card/edit/cardEditState'
import { useCardEdit } from '../../card/edit/useCardEdit'
import type { FormCard, NewPostFormProps } from '../../composer/forms/newPostFormProps'
import { useDraftState } from '../../editing/FormDraft'
import { CardValuesProvider, getCardValues } from '../../editing/useCardValues'
import { CourseForm } from './CourseForm'
import { CreationForm } from './CreationForm'
import type { LessonFormProps } from './LessonFrame'
import { DEFAULT_COURSE_LEVEL } from './lessonState'
import { SurveyForm } from './SurveyForm'

/** How a course, a creation or a survey is created and edited. */
interface Lesson {
  type: string
  Form: ComponentType<LessonFormProps & { courseTitle?: string | null }>
  /** Initial values of a new card. */
  initialValues: CardEditState
  createTitle(t: TFunction): string
  creating(t: TFunction): string
  editTitle(t: TFunction): string
  updating(t: TFunction): string
}

const COURSE: Lesson = {
  type: CARD_COURSE,
  Form: CourseForm,
  initialValues: { title: 'New Course', courseItems: { materials: [], levels: [DEFAULT_COURSE_LEVEL] } },
  createTitle: (t) => t('common:create_course', 'Create Course'),
  creating: (t) => t('common:creating_course', 'Creating Course'),
  editTitle: (t) => t('common:edit_course', 'Edit Course'),
  updating: (t) => t('common:updating_course', 'Updating Course'),
}
const CREATION: Lesson = {
  type: CARD_CREATION,
  Form: CreationForm,
  initialValues: { title: 'New Creation' },
  createTitle: (t) => t('common:create_creation', 'Create Creation'),
  creating: (t) => t('common:creating_creation', 'Creating Creation'),
  editTitle: (t) => t('common:edit_creation', 'Edit Creation'),
  updating: (t) => t('common:updating_creation', 'Updating Creation'),
}
const SURVEY: Lesson = {
  type: CARD_SURVEY,
  Form: SurveyForm,
  initialValues: { title: 'New Survey', surveyQuestions: [] },
  createTitle: (t) => t('common:create_survey', 'Create Survey'),
  creating: (t) => t('common:creating_survey', 'Creating Survey'),
  editTitle: (t) => t('common:edit_survey', 'Edit Survey'),
  updating: (t) => t('common:updating_survey', 'Updating Survey'),
}

function CreateLesson({ lesson, ...props }: NewPostFormProps & { lesson: Lesson }) {
  const { type, Form, initialValues, createTitle, creating } = lesson
  const { chapter, submit, isSending, close } = props
  const { t } = useTranslation()
  const [state, setState] = useDraftState<CardEditState>('card', {
    // Shown in the newsfeed if the posts of its chapter are.
    displayInNewsfeed: chapter?.library_settings?.displayInNewsfeed !== false,
    ...initialValues,
    title: props.title || initialValues.title,
  })
  const getFeatureConstraintsForField = () => Boolean(chapter?.loggedInUserCanEdit)
  return (
    <CardValuesProvider value={getCardValues({ type, state, setState, getFeatureConstraintsForField })}>
      <Form
        title={createTitle(t)}
        buttonText={t('common:global.verbs.create', 'Create')}
        // A new card has only the fields that these forms edit.
        submit={() => submit(state as FormCard)}
        sendingText={creating(t)}
        chapterTitle={chapter?.title}
        {...{ isSending, close }}
      />
    </CardValuesProvider>
  )
}

function EditLesson({ Form, editTitle, updating }: Lesson) {
  const { t } = useTranslation()
  const { card, handleSubmit, handleClose, isSaving, error } = useCardEdit()
  return (
    <Form
      title={editTitle(t)}
      buttonText={t('common:global.verbs.update', 'Update')}
      submit={handleSubmit}
      close={handleClose}
      isSending={isSaving}
      sendingText={updating(t)}
      failure={error}
      courseTitle={card.creationItems?.course?.title}
    />
  )
}

export const CreateCourse = (props: NewPostFormProps) => <CreateLesson {...props} lesson={COURSE} />
export const CreateCreation = (props: NewPostFormProps) => <CreateLesson {...props} lesson={CREATION} />
export const CreateSurvey = (props: NewPostFormProps) => <CreateLesson {...props} lesson={SURVEY} />
export const EditCourse = () => <EditLesson {...COURSE} />
export const EditCreation = () => <EditLesson {...CREATION} />
export const EditSurvey = () => <EditLesson {...SURVEY} />
