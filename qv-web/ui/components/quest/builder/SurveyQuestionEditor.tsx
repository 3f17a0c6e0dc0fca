import { type SurveyQuestionInput, type SurveyQuestionSubtype, SurveyQuestionType as Type } from 'qv-core/graphql/generated/schemaTypes'
import { compact } from 'qv-core/utilities/objects'
import { randomId } from 'qv-core/utilities/randomId'
import { useTranslation } from 'react-i18next'
import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'
import { MultiTextInput } from '../../../dsc/input/MultiTextInput'
import { TextField } from '../../../dsc/input/TextField'
import { ModalSelect } from '../../../dsc/select/ModalSelect'
import { ModalValueSelect } from '../../../dsc/select/ModalValueSelect'
import {
  DEFAULT_SURVEY_QUESTION,
  questionHasField,
  SURVEY_QUESTION_SUBTYPE_LABELS,
  SURVEY_QUESTION_SUBTYPES,
  SURVEY_QUESTION_TYPE_LABELS,
  type SurveyQuestionFormState,
  withType,
} from '../survey/questions'
import { EntryEditor, type EntryProps } from './EntryEditor'
import { EntryList } from './EntryList'
import { SwitchRow } from './fields'
import { PictureInput } from './PictureInput'

const TYPES = [Type.Image, Type.Text, Type.ImageOrText, Type.Slider, Type.MultipleChoice]
const SKILLS = ['Physical', 'Cognitive', 'Emotional', 'Creative', 'Social']
const RANGES = [0, 1].flatMap((from) => [3, 5, 10].map((to) => ({ display: `${from}-${to}`, value: [from, to] })))

export function SurveyQuestionEditor({ entry, onChange }: EntryProps<SurveyQuestionFormState>) {
  const { t } = useTranslation()
  const { first, state } = entry.draft
  const draft = { first: withType(first, first.type), state: withType(state, state.type) }
  const translated = <Key extends string>(labels: Record<Key, string>) =>
    Object.fromEntries(Object.entries<string>(labels).map(([key, label]) => [key, t(`common:${key}`, label)])) as Record<Key, string>

  return (
    <EntryEditor title={t('common:question_details', 'Question Details')} entry={{ ...entry, draft }} onChange={onChange}>
      {(question, change) => {
        const has = questionHasField(question.type)
        const answers = compact(question.answers ?? [])
        return (
          <>
            <ModalSelect
              title={t('common:question_type', 'Question Type')}
              value={question.type}
              onChange={(type) => type && change(withType(question, type))}
              options={TYPES}
              displayValues={translated(SURVEY_QUESTION_TYPE_LABELS)}
            />
            {has('subtype') && (
              <ModalSelect<SurveyQuestionSubtype>
                title={t('common:question_subtype', 'Question SubType')}
                value={question.subtype ?? ''}
                onChange={(subtype) => subtype && change({ subtype })}
                options={SURVEY_QUESTION_SUBTYPES[question.type] ?? []}
                displayValues={translated(SURVEY_QUESTION_SUBTYPE_LABELS)}
              />
            )}
            <TextField
              label={t('common:prompt', 'Prompt')}
              placeholder={t('common:enter_prompt', 'Enter prompt here...')}
              autoComplete="off"
              value={question.prompt ?? ''}
              onChange={(prompt) => change({ prompt })}
            />
            {has('range') && (
              <ModalValueSelect
                title={t('common:range', 'Range')}
                prompt={t('common:select', 'Select...')}
                value={(question.range ?? []) as number[]}
                onChange={(range) => change({ range })}
                options={RANGES}
              />
            )}
            <SwitchRow
              label={t('common:display_prompt_image', 'Display Prompt Image')}
              value={question.useImage}
              onChange={(useImage) => change({ useImage })}
            />
            {question.useImage && (
              <PictureInput
                value={question.image}
                onChange={(image) => change({ image })}
                fallback={getDefaultCoverImage(question.prompt)}
              />
            )}
            {has('answers') && (
              <MultiTextInput
                label={t('common:answers', 'Answers')}
                inputLabels={t('common:answer', 'Answer')}
                buttonText={t('common:add_answer', 'Add Answer')}
                values={question.answers?.length ? question.answers.map((answer) => answer ?? '') : ['']}
                onChange={(values) => change({ answers: values })}
              />
            )}
            {has('correctAnswer') && (
              <ModalSelect<string>
                title={t('common:correct_answer', 'Correct Answer')}
                prompt={t('common:select', 'Select...')}
                clearable
                value={question.correctAnswer ?? ''}
                onChange={(correctAnswer) => change({ correctAnswer })}
                options={answers}
              />
            )}
            <ModalSelect<string>
              title={t('common:skill_addressed', 'Skill addressed')}
              prompt={t('common:select', 'Select...')}
              clearable
              value={question.skill ?? ''}
              onChange={(skill) => change({ skill })}
              options={SKILLS}
            />
          </>
        )
      }}
    </EntryEditor>
  )
}

interface QuestionsInputProps {
  /** Distinguishes the list from others in the same form. */
  name: string
  label: string
  questions: SurveyQuestionInput | readonly (SurveyQuestionInput | null | undefined)[] | null | undefined
  onChange(questions: SurveyQuestionFormState[]): void
}

export function QuestionsInput({ name, label, questions, onChange }: QuestionsInputProps) {
  const { t } = useTranslation()
  const state = compact([questions].flat()).map((question) => ({ ...question, type: question.type ?? Type.Text }))
  return (
    <EntryList
      name={name}
      label={label}
      labels={state.map(({ type, prompt }) => `[${t(`common:${type}`, SURVEY_QUESTION_TYPE_LABELS[type])}] ${prompt ?? ''}`)}
      buttonText={t('common:add_question', 'Add Question')}
      defaultValue={{ ...DEFAULT_SURVEY_QUESTION, _id: randomId() }}
      Editor={SurveyQuestionEditor}
      {...{ state, onChange }}
    />
  )
}
