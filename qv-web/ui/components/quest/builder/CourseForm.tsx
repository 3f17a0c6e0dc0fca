import { type CourseItemsInput, type CourseLevelInput, type CourseStepInput, SkillResource } from 'qv-core/graphql/generated/schemaTypes'
import { compact } from 'qv-core/utilities/objects'
import { randomId } from 'qv-core/utilities/randomId'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { PencilIcon, PlusIcon, TrashIcon } from '../../../dsc/icons'
import { getDefaultCoverImage, getDefaultThumbImage } from '../../../dsc/image/defaultImages'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { MultiTextInput } from '../../../dsc/input/MultiTextInput'
import { ModalSelect } from '../../../dsc/select/ModalSelect'
import { ModalValueSelect } from '../../../dsc/select/ModalValueSelect'
import { useDraftView } from '../../editing/FormDraft'
import { useCardValues } from '../../editing/useCardValues'
import { useAction } from '../../generic/useAction'
import { DescriptionField, PicturesField, TextField, TitleField } from './BasicFields'
import { EntryEditor, type EntryProps } from './EntryEditor'
import { EntryList } from './EntryList'
import { SwitchRow } from './fields'
import { type LessonFormProps, LessonFrame } from './LessonFrame'
import { DEFAULT_COURSE_LEVEL, getNewStep } from './lessonState'
import { PictureInput } from './PictureInput'
import { QuestionsInput } from './SurveyQuestionEditor'

const AGE_GROUPS = [
  { display: '0-6', value: [0, 6] },
  { display: '7-12', value: [7, 12] },
  { display: '12+', value: [12, null] },
]
const DURATIONS = [
  { display: 'Under 15 minutes', value: [0, 15] },
  { display: '15-30 minutes', value: [15, 30] },
  { display: '30-60 minutes', value: [30, 60] },
  { display: '60+ minutes', value: [60, null] },
]
const PEOPLE = ['1+', '2+', '3+', '4+']
const RESOURCES = [SkillResource.Wood, SkillResource.Books, SkillResource.Flowers, SkillResource.Hearts, SkillResource.Crayons]

interface PartProps<Part> {
  state: Part
  change(changes: Partial<Part>): void
}

export function CourseForm(props: LessonFormProps) {
  const { t } = useTranslation()
  const { state, handleUpdateState } = useCardValues()
  const [openIndex, setOpenIndex] = useDraftView<number>('level')
  const course = state.courseItems ?? {}
  const levels = compact(course.levels ?? [])
  const change = (changes: CourseItemsInput) => handleUpdateState((previous) => ({ courseItems: { ...previous.courseItems, ...changes } }))
  /** Finds the level by its id: an upload may finish when other levels were removed, or when another one is open. */
  const changeLevel = ({ _id }: CourseLevelInput, changes: CourseLevelInput) =>
    handleUpdateState(({ courseItems }) => ({
      courseItems: { ...courseItems, levels: courseItems?.levels?.map((level) => (level?._id === _id ? { ...level, ...changes } : level)) },
    }))

  function addLevel() {
    change({ levels: [...levels, { ...DEFAULT_COURSE_LEVEL, _id: randomId() }] })
    setOpenIndex(levels.length)
  }
  const [deleteLevel] = useAction(
    // An upload may have changed the levels in the meantime.
    (index: number) =>
      handleUpdateState(({ courseItems }) => ({ courseItems: { ...courseItems, levels: courseItems?.levels?.toSpliced(index, 1) } })),
    {
      confirm: (index) => t('common:confirm_delete_level', 'Delete "{{title}}" with all its steps?', { title: levels[index]!.title }),
      confirmLabel: t('common:global.verbs.delete', 'Delete'),
      isDestructive: true,
    },
  )
  const level = openIndex === undefined ? undefined : levels[openIndex]
  return (
    <LessonFrame
      {...props}
      isReady={Boolean(state.title?.trim())}
      pages={[
        { title: t('common:information', 'Information'), content: <CourseInformationSection state={course} change={change} /> },
        {
          title: t('common:levels', 'Levels'),
          content: (
            <>
              <h3>{t('common:levels', 'Levels')}</h3>
              <ol className="lesson-levels">
                {levels.map(({ title }, index) => (
                  <li key={index}>
                    <span>{title}</span>
                    <IconButton label={t('common:global.verbs.edit', 'Edit')} onClick={() => setOpenIndex(index)}>
                      <PencilIcon />
                    </IconButton>
                    <IconButton label={t('common:global.verbs.delete', 'Delete')} onClick={() => deleteLevel(index)}>
                      <TrashIcon />
                    </IconButton>
                  </li>
                ))}
              </ol>
              <Button variant="quiet" icon={<PlusIcon />} onClick={addLevel}>
                {t('common:add_level', 'Add Level')}
              </Button>
            </>
          ),
        },
      ]}
      detail={
        level && {
          content: <CourseLevelDetails key={openIndex} state={level} change={(changes) => changeLevel(level, changes)} />,
          close: () => setOpenIndex(undefined),
        }
      }
    />
  )
}

function CourseInformationSection({ state, change }: PartProps<CourseItemsInput>) {
  const { t } = useTranslation()
  const prompt = t('common:select', 'Select...')
  const materials = (state.materials ?? []).map((material) => material ?? '')
  return (
    <>
      <h3>{t('common:information', 'Information')}</h3>
      <PicturesField />
      <TitleField />
      <TextField field="body" label={t('common:headline', 'Headline')} />
      <DescriptionField />
      <TextField field="link" label={t('common:video_url', 'Video URL')} helperText={t('common:video_hosts', 'From YouTube or Vimeo.')} />
      <MultiTextInput
        label={t('common:materials_required', 'Materials Required')}
        inputLabels={t('common:material', 'Material')}
        buttonText={t('common:add_material', 'Add Material')}
        values={materials.length ? materials : ['']}
        onChange={(values) => change({ materials: values })}
      />
      <ModalValueSelect
        title={t('common:age_group', 'Age Group')}
        prompt={prompt}
        value={state.ageGroup ?? undefined}
        onChange={(ageGroup) => change({ ageGroup })}
        options={AGE_GROUPS}
      />
      <ModalValueSelect
        title={t('common:duration', 'Duration')}
        prompt={prompt}
        value={state.duration ?? undefined}
        onChange={(duration) => change({ duration })}
        options={DURATIONS}
      />
      <ModalSelect
        title={t('common:number_of_people', 'Number of People')}
        prompt={prompt}
        value={state.people ?? ''}
        onChange={(people) => change({ people })}
        options={PEOPLE}
      />
      <SwitchRow
        label={t('common:allow_public_completions', 'Allow Public Completions')}
        value={state.publicCompletions}
        onChange={(publicCompletions) => change({ publicCompletions })}
      />
    </>
  )
}

function CourseLevelDetails({ state, change }: PartProps<CourseLevelInput>) {
  const { t } = useTranslation()
  const { title, media, video, resource, preSurvey, postSurvey } = state
  const steps = compact(state.steps ?? [])
  return (
    <>
      <h3>{t('common:level_details', 'Level Details')}</h3>
      <FilledTextField label={t('common:title', 'Title')} value={title ?? ''} onChange={(text) => change({ title: text })} />
      <EntryList
        name={`step ${state._id}`}
        label={t('common:steps', 'Steps')}
        labels={steps.map(({ text }) => text ?? '')}
        buttonText={t('common:add_step', 'Add Step')}
        state={steps}
        defaultValue={{ ...getNewStep(steps.length + 1), _id: randomId() }}
        onChange={(changed) => change({ steps: changed })}
        Editor={CourseStepDetails}
      />
      <PictureInput
        label={t('common:thumbnail', 'Thumbnail')}
        value={media}
        onChange={(url) => change({ media: url })}
        isRound
        fallback={getDefaultThumbImage(title)}
      />
      <FilledTextField
        label={t('common:video_url', 'Video URL')}
        helperText={t('common:video_hosts', 'From YouTube or Vimeo.')}
        value={video ?? ''}
        onChange={(text) => change({ video: text })}
      />
      <ModalSelect
        title={t('common:resource_given', 'Resource Given Upon Completion')}
        prompt={t('common:select', 'Select...')}
        value={resource ?? ''}
        onChange={(value) => value && change({ resource: value })}
        options={RESOURCES}
      />
      <p className="field-hint">{t('common:survey_answers_hint', "People answer just for themselves: you won't see their answers.")}</p>
      <QuestionsInput
        name={`pre-survey ${state._id}`}
        label={t('common:pre_survey', 'Pre Survey')}
        questions={preSurvey}
        onChange={(questions) => change({ preSurvey: questions })}
      />
      <QuestionsInput
        name={`post-survey ${state._id}`}
        label={t('common:post_survey', 'Post Survey')}
        questions={postSurvey}
        onChange={(questions) => change({ postSurvey: questions })}
      />
    </>
  )
}

function CourseStepDetails(props: EntryProps<CourseStepInput>) {
  const { t } = useTranslation()
  return (
    <EntryEditor title={t('common:step_details', 'Step Details')} {...props}>
      {({ text, pageBreak, fullPage, useImage, image }, change) => (
        <>
          <FilledTextField label={t('common:text', 'Text')} multiline value={text ?? ''} onChange={(value) => change({ text: value })} />
          <SwitchRow
            label={t('common:add_page_break', 'Add Page Break After Step')}
            value={pageBreak}
            onChange={(value) => change({ pageBreak: value })}
          />
          <SwitchRow
            label={t('common:full_page_step', 'Full Page Step')}
            value={fullPage}
            onChange={(value) => change({ fullPage: value })}
          />
          <SwitchRow label={t('common:image', 'Image')} value={useImage} onChange={(value) => change({ useImage: value })} />
          {useImage && <PictureInput value={image} onChange={(url) => change({ image: url })} fallback={getDefaultCoverImage(text)} />}
        </>
      )}
    </EntryEditor>
  )
}
