import { CustomFieldType } from 'qv-core/graphql/generated/schemaTypes'
import { type ComponentType, type ReactNode, useId } from 'react'
import { useTranslation } from 'react-i18next'
import { ChevronDownIcon } from '../../../dsc/icons'
import { ConsentBox } from '../../../dsc/input/ConsentBox'
import '../../../dsc/input/field.css'
import { GrowingTextArea } from '../../../dsc/input/GrowingTextArea'
import { useModal } from '../../../dsc/overlay/useModal'
import '../../../dsc/select/SelectButton.css'
import { SelectFrame } from '../SelectFrame'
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

function Labelled({ question, children }: { question: Question; children(id: string): ReactNode }) {
  const id = useId()
  return (
    <div>
      <label className="field-label" htmlFor={id}>
        {question.prompt}
        {question.required && ' *'}
      </label>
      {children(id)}
    </div>
  )
}

const TextQuestion = ({ question, value, onChange }: QuestionProps) => (
  <Labelled question={question}>
    {(id) => (
      <GrowingTextArea
        id={id}
        className="text-field"
        rows={question.type === CustomFieldType.Paragraph ? 3 : 1}
        maxLength={5000}
        value={answerTexts(value).join()}
        onChange={({ target }) => onChange(target.value)}
      />
    )}
  </Labelled>
)

function ChoiceQuestion({ question, value, onChange }: QuestionProps) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const chosen = answerTexts(value).join(', ')
  const open = () => newModal(<ChoiceList question={question} value={value} onChange={onChange} />, { hideButton: true, widen: true })
  return (
    <Labelled question={question}>
      {(id) => (
        <button id={id} type="button" className="main-button select-button" aria-haspopup="dialog" onClick={open}>
          <span className={chosen ? undefined : 'select-button-prompt'}>
            {chosen || t('common:input.question.placeholder', 'Select or Type...')}
          </span>
          <ChevronDownIcon className="caret" />
        </button>
      )}
    </Labelled>
  )
}

function RoleQuestion({ question, value, onChange, roles }: QuestionProps) {
  const { t } = useTranslation()
  if (roles.length === 0) return null
  return (
    <Labelled question={question}>
      {(id) => (
        <SelectFrame>
          <select id={id} className="text-field" value={answerTexts(value)[0] ?? ''} onChange={({ target }) => onChange(target.value)}>
            <option value="">- {t('common:global.select', 'Select')} -</option>
            {roles.map(({ url, name }) => (
              <option key={url} value={url ?? ''}>
                {name}
              </option>
            ))}
          </select>
        </SelectFrame>
      )}
    </Labelled>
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

/** How each kind of question is asked. The others are not asked here. */
export const QUESTIONS: Partial<Record<CustomFieldType, ComponentType<QuestionProps>>> = {
  shortanswer: TextQuestion,
  paragraph: TextQuestion,
  dropdown: ChoiceQuestion,
  choose_role: RoleQuestion,
  consent_box: ConsentQuestion,
}

/** Asked together with the person's profile. */
export const PROFILE_TYPES: Question['type'][] = [CustomFieldType.ProfileLocation, CustomFieldType.ProfileOrganization]

/** Whether there is a form for the question; one for a role needs roles to choose from. */
export const isAsked = ({ type }: Question, hasRoles: boolean) =>
  PROFILE_TYPES.includes(type) || (Boolean(type && QUESTIONS[type]) && (hasRoles || type !== CustomFieldType.ChooseRole))
