import type { CustomFieldType } from 'qv-core/graphql/generated/schemaTypes'
import { type ComponentType, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { CloseIcon, PlusIcon } from '../../../dsc/icons'
import { ConsentBox } from '../../../dsc/input/ConsentBox'
import { CountedTextArea } from '../../../dsc/input/CountedTextArea'
import { TextField } from '../../../dsc/input/TextField'
import type { FieldProps } from './fieldSettings'

/** The answer types that can be chosen for a question. */
export const ANSWER_TYPES = [
  { type: 'shortanswer', label: 'Open Text' },
  { type: 'paragraph', label: 'Open Paragraph' },
  { type: 'consent_box', label: 'Consent Box' },
  { type: 'dropdown', label: 'Dropdown' },
  { type: 'choose_role', label: 'Choose Role' },
] as const satisfies { type: CustomFieldType; label: string }[]

const MAX_LENGTH = 256
const KEYS = { keyPrefix: 'imports.qvWeb.ui.components.group.customSignup.answerTypes' }

interface TextPropertyProps extends FieldProps {
  property: 'prompt' | 'link'
  label: string
  placeholder: string
}

const TextProperty = ({ field, change, property, ...input }: TextPropertyProps) => (
  <TextField
    {...input}
    maxLength={property === 'link' ? undefined : MAX_LENGTH}
    value={field[property] ?? ''}
    onChange={(text) => change({ [property]: text })}
  />
)

function PromptEditor(props: FieldProps) {
  const { t } = useTranslation('common', KEYS)
  return (
    <TextProperty
      {...props}
      property="prompt"
      label={t('what_to_ask', 'What would you like to ask?')}
      placeholder={t('enter_prompt', 'Enter Prompt... ')}
    />
  )
}

/** Options are identified by index, because two may have the same text. */
function OptionsEditor({ field, change }: FieldProps) {
  const { t } = useTranslation('common', KEYS)
  const options = field.options ?? []
  // A field that the user has just added gets the focus. The fields that exist when the editor opens don't.
  const [isAdding, setIsAdding] = useState(false)
  function add() {
    setIsAdding(true)
    change({ options: [...options, ''] })
  }
  return (
    <>
      <PromptEditor field={field} change={change} />
      <ul className="signup-field-options">
        {options.map((option, index) => (
          <li key={index}>
            <TextField
              autoFocus={isAdding}
              maxLength={MAX_LENGTH}
              placeholder={t('enter_option', { defaultValue: 'Enter Option {{index}}', index })}
              aria-label={t('option', { defaultValue: 'Option {{index}}', index })}
              value={option ?? ''}
              onChange={(text) => change({ options: options.with(index, text) })}
              button={
                <IconButton label={t('remove_option', 'Remove Option')} onClick={() => change({ options: options.toSpliced(index, 1) })}>
                  <CloseIcon size={18} />
                </IconButton>
              }
            />
          </li>
        ))}
      </ul>
      <Button variant="quiet" size="small" icon={<PlusIcon size={18} />} onClick={add}>
        {t('add_option', 'Add Option')}
      </Button>
      {field.id && <p className="field-hint">{t('answers_stay', 'Existing answers keep their wording when you change an option.')}</p>}
    </>
  )
}

function ConsentEditor({ field, change }: FieldProps) {
  const { t } = useTranslation('common', KEYS)
  const [isTicked, setIsTicked] = useState(false)
  return (
    <>
      <TextProperty
        {...{ field, change }}
        property="prompt"
        label={t('what_consent', 'What would you like consent for?')}
        placeholder={t('enter_display_text', 'Enter Display Text...')}
      />
      <TextProperty
        {...{ field, change }}
        property="link"
        label={t('documents', 'Please provide a link to any relevant documents')}
        placeholder={t('enter_url', 'Enter URL...')}
      />
      <ConsentBox
        value={isTicked}
        onClick={setIsTicked}
        prompt={field.prompt || t('consent_preview', 'Consent Box Preview')}
        link={field.link ?? ''}
      />
      {field.id && (
        <p className="field-hint">
          {t('consent_stays', "People who have agreed already aren't asked again. To change what they agree to, add a new question.")}
        </p>
      )}
    </>
  )
}

function CustomFieldRoleChooser({ field, change }: FieldProps) {
  const { t } = useTranslation('common', KEYS)
  const options = field.options ?? []
  const chooseRole = t('choose_role', 'Choose Your Role')
  return (
    <>
      <PromptEditor field={field} change={change} />
      <TextField
        readOnly
        aria-label={chooseRole}
        value={chooseRole}
        hint={t(
          'whose_roles',
          'People choose one of the roles of the library they sign up to. If it has no roles, this question is skipped.',
        )}
      />
      {options.map((role, index) => (
        <TextField
          key={index}
          maxLength={MAX_LENGTH}
          placeholder={t('role', { defaultValue: 'Role {{index}}', index })}
          value={role ?? ''}
          onChange={(text) => change({ options: options.with(index, text) })}
        />
      ))}
    </>
  )
}

function TextEditor(props: FieldProps) {
  const { t } = useTranslation('common', KEYS)
  return (
    <>
      <PromptEditor {...props} />
      <TextField readOnly placeholder={t('text_preview', 'Open Text Preview')} />
    </>
  )
}

function ParagraphEditor(props: FieldProps) {
  const { t } = useTranslation('common', KEYS)
  return (
    <>
      <PromptEditor {...props} />
      <CountedTextArea readOnly name="preview" maxCharacter={250} placeholder={t('paragraph_preview', 'Open Paragraph Preview')} />
    </>
  )
}

/** The editor for each answer type. It also previews the question. */
export const FIELD_EDITORS: Partial<Record<CustomFieldType, ComponentType<FieldProps>>> = {
  shortanswer: TextEditor,
  paragraph: ParagraphEditor,
  consent_box: ConsentEditor,
  dropdown: OptionsEditor,
  choose_role: CustomFieldRoleChooser,
}
export const DEFAULT_EDITOR = PromptEditor
