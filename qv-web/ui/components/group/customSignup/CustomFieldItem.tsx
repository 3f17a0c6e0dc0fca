import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { DragHandle } from '../../../dsc/drag/DragHandle'
import { useDragRow } from '../../../dsc/drag/useDragRow'
import { PreferencesIcon, TrashIcon } from '../../../dsc/icons'
import { Field } from '../../../dsc/input/Field'
import { SelectField } from '../../../dsc/input/SelectField'
import { TextField } from '../../../dsc/input/TextField'
import { ANSWER_TYPES, DEFAULT_EDITOR, FIELD_EDITORS } from './answerTypes'
import {
  CustomFieldItemComparatorSelector,
  CustomFieldItemOptions,
  CustomFieldItemWeightSelector,
  FieldIdInput,
  type FieldProps,
  LinkedFieldSelector,
  SettingsPanel,
} from './fieldSettings'
import type { EditedField } from './questionList'

interface CustomFieldItemProps extends FieldProps {
  /** The questions that can be linked to this one. */
  others: readonly EditedField[]
  canMove: boolean
  /** Called when another question is dropped on this one. */
  insertBefore(moved: EditedField): void
  remove(): void
}

export function CustomFieldItem({ field, others, canMove, change, insertBefore, remove }: CustomFieldItemProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.group.customSignup.customFieldItem' })
  const [isOpen, setIsOpen] = useState(false)
  const { row, state, handle } = useDragRow<EditedField, HTMLLIElement>(field, insertBefore)
  const Editor = (field.type && FIELD_EDITORS[field.type]) || DEFAULT_EDITOR
  const type = field.type ?? 'shortanswer'
  return (
    <li ref={row} className="signup-field" data-drag={state} aria-label={field.prompt || t('new_question', 'New question')}>
      <header>
        {canMove && <DragHandle name={field.prompt} {...handle} />}
        <SelectField
          aria-label={t('answer_type', 'Answer Type')}
          value={type}
          onChange={(chosen) => change({ type: chosen as typeof type })}
        >
          {ANSWER_TYPES.map((each) => (
            <option key={each.type} value={each.type}>
              {t(each.type, each.label)}
            </option>
          ))}
        </SelectField>
        <IconButton label={t('settings', 'Settings')} aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
          <PreferencesIcon />
        </IconButton>
        <IconButton label={t('delete', 'Delete')} onClick={remove}>
          <TrashIcon />
        </IconButton>
      </header>
      {isOpen && (
        <SettingsPanel closeLabel={t('close_settings', 'Close Settings')} close={() => setIsOpen(false)}>
          <CustomFieldItemComparatorSelector field={field} change={change} />
          <CustomFieldItemWeightSelector field={field} change={change} />
          <LinkedFieldSelector field={field} change={change} others={others} />
          <FieldIdInput field={field} change={change} />
        </SettingsPanel>
      )}
      <Editor field={field} change={change} />
      <CustomFieldItemOptions field={field} change={change} />
      <MatchingText field={field} change={change} />
    </li>
  )
}

/** The text shown to people who match on this question. */
function MatchingText({ field, change }: FieldProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.group.customSignup.customFieldItem' })
  return (
    <Field
      label={t('matching_text', 'Matching Text')}
      hint={t('matching_text_info', 'Add custom text to indicate how your users are matching with this field.')}
    >
      {(control) => (
        <div className="signup-field-matching">
          <span>
            <b>{t('example', 'Example:')}</b> {t('matched_for', 'Matched for')}
          </span>
          <TextField
            {...control}
            maxLength={256}
            placeholder={t('enter_text', 'Enter text...')}
            value={field.customText ?? ''}
            onChange={(customText) => change({ customText })}
          />
          .
        </div>
      )}
    </Field>
  )
}
