import { FIELD_MATCHING_OPTIONS } from 'qv-core/utilities/constants/fieldMatching'
import { type ReactNode, useId } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { CloseIcon } from '../../../dsc/icons'
import { Field } from '../../../dsc/input/Field'
import { SelectField } from '../../../dsc/input/SelectField'
import { Slider } from '../../../dsc/input/Slider'
import { TextField } from '../../../dsc/input/TextField'
import { Toggle } from '../../../dsc/input/Toggle'
import type { EditedField } from './questionList'
import './fieldSettings.css'

export interface FieldProps {
  field: EditedField
  change(changes: Partial<EditedField>): void
}

const KEYS = { keyPrefix: 'imports.qvWeb.ui.components.group.customSignup.fieldSettings' }

interface SettingsPanelProps {
  closeLabel: string
  close(): void
  children: ReactNode
}

export function SettingsPanel({ closeLabel, close, children }: SettingsPanelProps) {
  const { t } = useTranslation('common', KEYS)
  return (
    <section className="signup-field-settings">
      <header>
        <h4>{t('settings', 'Settings')}</h4>
        <IconButton label={closeLabel} onClick={close}>
          <CloseIcon size={18} />
        </IconButton>
      </header>
      {children}
    </section>
  )
}

export function CustomFieldItemOptions({ field, change }: FieldProps) {
  const { t } = useTranslation('common', KEYS)
  const id = useId()
  const switches = [
    { name: 'showOnSignup', label: t('show_on_signup', 'Show on signup') },
    { name: 'required', label: t('required', 'Required') },
    { name: 'selectMultiple', label: t('select_multiple', 'Allow multiple selections'), isForChoices: true },
    { name: 'allowOther', label: t('allow_other', 'Allow custom answers'), isForChoices: true },
  ] as const
  return (
    <div className="signup-field-switches">
      {switches
        .filter((each) => !('isForChoices' in each) || field.type === 'dropdown')
        .map(({ name, label }) => (
          <div key={name}>
            {/* By default, a question is asked at the sign-up, and the other switches are off. */}
            <Toggle id={`${id}-${name}`} value={field[name] ?? name === 'showOnSignup'} onChange={(isOn) => change({ [name]: isOn })} />
            <label htmlFor={`${id}-${name}`}>{label}</label>
          </div>
        ))}
    </div>
  )
}

export function CustomFieldItemComparatorSelector({ field, change }: FieldProps) {
  const { t } = useTranslation('common', KEYS)
  const choices = field.type ? FIELD_MATCHING_OPTIONS[field.type].choices : []
  return (
    <SelectField
      label={t('comparator', 'How do users match?')}
      value={field.defaultComparator ?? ''}
      onChange={(chosen) => change({ defaultComparator: choices.find(({ value }) => value === chosen)?.value })}
    >
      {!field.defaultComparator && <option value="" />}
      {choices.map(({ value, text }) => (
        <option key={value} value={value}>
          {text}
        </option>
      ))}
    </SelectField>
  )
}

export function CustomFieldItemWeightSelector({ field, change }: FieldProps) {
  const { t } = useTranslation('common', KEYS)
  const weight = field.weight ?? 0.5
  const display = { value: weight, displayValue: `${Math.round(weight * 200)}%` }
  return (
    <Field label={t('weight', 'How important is this question?')}>
      {({ id }) => <Slider {...display} id={id} min={0} max={1} step={0.1} onChange={(value) => change({ weight: value })} />}
    </Field>
  )
}

/** Links a question about a need to one about an offer: "I need oranges" to "I have oranges". */
export function LinkedFieldSelector({ field, change, others }: FieldProps & { others: readonly EditedField[] }) {
  const { t } = useTranslation('common', KEYS)
  return (
    <SelectField
      label={t('sibling', 'Link this question to another question?')}
      hint={t(
        'sibling_example',
        'Link questions that are dependant on one another. For example "I need oranges" might be linked with "I have oranges".',
      )}
      value={field.siblingId ?? ''}
      onChange={(siblingId) => change({ siblingId: siblingId || null })}
    >
      <option value="">{t('select_question', 'Select Question...')}</option>
      {others.map((other) => (
        <option key={other.key} value={other.id ?? ''}>
          {other.prompt || other.id}
        </option>
      ))}
    </SelectField>
  )
}

/** The id can't be changed once the question has been saved, because answers refer to it. */
export function FieldIdInput({ field, change }: FieldProps) {
  const { t } = useTranslation('common', KEYS)
  return (
    <TextField
      label={t('field_id', 'Field ID')}
      maxLength={256}
      placeholder={t('create_id', 'Create ID...')}
      value={field.id || field.tempId || ''}
      disabled={Boolean(field.id)}
      onChange={(tempId) => change({ tempId })}
    />
  )
}
