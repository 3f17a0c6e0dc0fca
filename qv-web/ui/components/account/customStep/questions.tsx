import { CustomFieldType } from 'qv-core/graphql/generated/schemaTypes'
import type { ComponentType } from 'react'
import { useTranslation } from 'react-i18next'
import { ChevronDownIcon } from '../../../dsc/icons'
import { ConsentBox } from '../../../dsc/input/ConsentBox'
import { Field } from '../../../dsc/input/Field'
import { SelectField } from '../../../dsc/input/SelectField'
import { TextField } from '../../../dsc/input/TextField'
import { useModal } from '../../../dsc/overlay/useModal'
import '../../../dsc/select/SelectButton.css'
import { type AnswerValue, answerTexts, type Question } from './answers'
import { ChoiceList } from './ChoiceList'

export interface CustomRole {
  url?: string | null
  name?: string | null
}

export interface QuestionProps {
  question: Question
  value: AnswerValue | undefined
  onChange(value: AnswerValue): void
  roles: readonly CustomRole[]
}

const labelOf = ({ prompt, required }: Question) => `${prompt ?? ''}${required ? ' *' : ''}`

const TextQuestion = ({ question, value, onChange }: QuestionProps) => (
  <TextField
    label={labelOf(question)}
    rows={question.type === CustomFieldType.Paragraph ? 3 : 1}
    maxLength={5000}
    value={answerTexts(value).join()}
    onChange={onChange}
  />
)

function ChoiceQuestion({ question, value, onChange }: QuestionProps) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const chosen = answerTexts(value).join(', ')
  const open = () => newModal(<ChoiceList question={question} value={value} onChange={onChange} />, { hideButton: true, widen: true })
  return (
    <Field label={labelOf(question)}>
      {({ id }) => (
        <button id={id} type="button" className="main-button select-button" aria-haspopup="dialog" onClick={open}>
          <span className={chosen ? undefined : 'select-button-prompt'}>
            {chosen || t('common:input.question.placeholder', 'Select or Type...')}
          </span>
          <ChevronDownIcon className="caret" />
        </button>
      )}
    </Field>
  )
}

function RoleQuestion({ question, value, onChange, roles }: QuestionProps) {
  const { t } = useTranslation()
  if (roles.length === 0) return null
  return (
    <SelectField label={labelOf(question)} value={answerTexts(value)[0] ?? ''} onChange={onChange}>
      <option value="">- {t('common:global.select', 'Select')} -</option>
      {roles.map(({ url, name }) => (
        <option key={url} value={url ?? ''}>
          {name}
        </option>
      ))}
    </SelectField>
  )
}

const ConsentQuestion = ({ question, value, onChange }: QuestionProps) => (
  <ConsentBox
    value={answerTexts(value).length > 0}
    prompt={question.prompt ?? ''}
    link={question.link ?? ''}
    required={question.required ?? false}
    onClick={(isAccepted) => onChange([isAccepted ? 'accept' : ''])}
  />
)

/** The input for each type of question. Types that aren't listed aren't asked here. */
export const QUESTIONS: Partial<Record<CustomFieldType, ComponentType<QuestionProps>>> = {
  shortanswer: TextQuestion,
  paragraph: TextQuestion,
  dropdown: ChoiceQuestion,
  choose_role: RoleQuestion,
  consent_box: ConsentQuestion,
}

/** Questions about the person's profile. They are shown together, above the other questions. */
export const PROFILE_TYPES: Question['type'][] = [CustomFieldType.ProfileLocation, CustomFieldType.ProfileOrganization]

/** Whether the question can be answered. With nothing to choose from, a required question would keep everybody from joining. */
export function canAsk({ type, options, allowOther }: Question, hasRoles: boolean) {
  if (type === CustomFieldType.ChooseRole) return hasRoles
  if (type === CustomFieldType.Dropdown) return Boolean(allowOther || options?.some((option) => option?.trim()))
  return PROFILE_TYPES.includes(type) || Boolean(type && QUESTIONS[type])
}
