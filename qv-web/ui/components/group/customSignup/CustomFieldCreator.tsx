import type { CustomSignupFieldInput } from 'qv-core/graphql/generated/schemaTypes'
import { FIELD_MATCHING_OPTIONS } from 'qv-core/utilities/constants/fieldMatching'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { PlusIcon } from '../../../dsc/icons'
import { useConfirmation } from '../../../dsc/overlay/useConfirmation'
import { CustomFieldItem } from './CustomFieldItem'
import './CustomFieldCreator.css'
import { addField, changeField, type EditedField, moveField, removeField } from './questionList'
import type { ChangeFields } from './useEditedFields'

interface CustomFieldCreatorProps {
  customSignupFields: readonly EditedField[]
  changeFields: ChangeFields
  /** Initial values of a new question. */
  newField: CustomSignupFieldInput
  /** Whether a change of the answer type also resets how answers are matched. */
  matchesByType?: boolean
}

/** Edits and reorders a list of questions. The caller keeps its state. */
export function CustomFieldCreator({ customSignupFields, changeFields, newField, matchesByType }: CustomFieldCreatorProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.group.customSignup.customFieldCreator' })
  const confirm = useConfirmation()

  function change(key: string, changes: Partial<EditedField>) {
    const matching = matchesByType && changes.type ? { defaultComparator: FIELD_MATCHING_OPTIONS[changes.type].default } : {}
    changeFields((fields) => changeField(fields, key, { ...changes, ...matching }))
  }
  const remove = ({ key, prompt }: EditedField) =>
    confirm(
      t('confirm_delete', {
        defaultValue: 'Are you sure you want to delete "{{prompt}}"?',
        prompt: prompt ?? '',
        interpolation: { escapeValue: false },
      }),
      () => changeFields((fields) => removeField(fields, key)),
      undefined,
      { confirm: t('common:global.verbs.delete', 'Delete') },
    )

  return (
    <>
      {customSignupFields.length > 0 && (
        <ol className="signup-fields">
          {customSignupFields.map((field) => (
            <CustomFieldItem
              key={field.key}
              field={field}
              others={customSignupFields.filter(({ id, key }) => id && key !== field.key)}
              canMove={customSignupFields.length > 1}
              change={(changes) => change(field.key, changes)}
              insertBefore={(moved) => changeFields((fields) => moveField(fields, moved.key, field.key))}
              remove={() => remove(field)}
            />
          ))}
        </ol>
      )}
      <Button
        variant="secondary"
        className="add-signup-field"
        icon={<PlusIcon />}
        onClick={() => changeFields((fields) => addField(fields, newField))}
      >
        {t('add_question', 'Add a Question')}
      </Button>
    </>
  )
}
