import { isNativePlatform } from 'qv-core/services/phoneShell'
import { FIELD_MATCHING_OPTIONS } from 'qv-core/utilities/constants/fieldMatching'
import { useId, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { Checkbox } from '../../../dsc/input/Checkbox'
import { CountedTextArea } from '../../../dsc/input/CountedTextArea'
import { EditScreenItem, EditScreenSheet } from '../../editing/EditScreenItem'
import { AnswersCsv } from '../members/AnswersCsv'
import { type EditedGroup, MAX_TEXT_LENGTH } from '../settings/groupFields'
import { useGroupForm } from '../settings/useGroupForm'
import { CustomFieldCreator } from './CustomFieldCreator'
import { CustomFieldItemComparatorSelector, CustomFieldItemOptions, CustomFieldItemWeightSelector, SettingsPanel } from './fieldSettings'
import { addProfileField, changeField, type EditedField, isProfileField, removeField, SPECIAL_PROFILE_FIELDS } from './questionList'
import type { ChangeFields } from './useEditedFields'

interface CustomSignupFormProps {
  group: EditedGroup
  customSignupFields: readonly EditedField[]
  changeFields: ChangeFields
}

/** The questions that a group asks at the sign-up, with a download of the answers. */
export function CustomSignupForm({ group, customSignupFields, changeFields }: CustomSignupFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.group.customSignup.customSignupForm' })
  const { getCurrentFieldValue, updateFieldValue } = useGroupForm()
  return (
    <>
      <EditScreenSheet>
        <EditScreenItem
          title={t('what_would_you_like_to_learn', 'What would you like to learn?')}
          subtitle={t(
            'gather_information',
            'Gather information from your users when they sign up. These fields will appear on the third step of signup.',
          )}
        >
          {!isNativePlatform() && (
            <AnswersCsv
              group={group}
              generate={t('generate_csv', 'Generate CSV of Responses')}
              download={t('download_csv', 'Download CSV of Responses')}
            />
          )}
        </EditScreenItem>
        <EditScreenItem
          title={t('description', 'Description')}
          subtitle={t('give_survey_reason', 'Let people know what the survey is for.')}
        >
          <CountedTextArea
            autoResize
            name="customFieldDescription"
            aria-label={t('description', 'Description')}
            maxCharacter={MAX_TEXT_LENGTH}
            value={getCurrentFieldValue('settings.registrationDescription') ?? ''}
            handleChange={({ target }) => updateFieldValue('settings.registrationDescription', target.value)}
          />
        </EditScreenItem>
        <EditScreenItem title={t('personal_information', 'Personal Information')}>
          {SPECIAL_PROFILE_FIELDS.map((row) => (
            <ProfileFieldRow
              key={row.type}
              row={row}
              group={group}
              field={customSignupFields.find(({ type }) => type === row.type)}
              changeFields={changeFields}
            />
          ))}
        </EditScreenItem>
      </EditScreenSheet>
      <h3 className="signup-questions-title">{t('questions', 'Questions')}</h3>
      <CustomFieldCreator
        customSignupFields={customSignupFields.filter((field) => !isProfileField(field))}
        changeFields={changeFields}
        newField={{ showOnSignup: false, weight: 0.5, defaultComparator: 'NONE' }}
        matchesByType
      />
    </>
  )
}

interface ProfileFieldRowProps {
  row: (typeof SPECIAL_PROFILE_FIELDS)[number]
  group: EditedGroup
  /** The question about this part of the profile, if the group asks it. */
  field?: EditedField
  changeFields: ChangeFields
}

/** Turns the question about one part of the profile on or off. */
function ProfileFieldRow({ row: { type, label, customText }, group, field, changeFields }: ProfileFieldRowProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.group.customSignup.customSignupForm' })
  const id = useId()
  const [isOpen, setIsOpen] = useState(false)

  function toggle(isAsked: boolean) {
    changeFields((fields) =>
      isAsked
        ? addProfileField(fields, group.settings?.customSignupFields, {
            type,
            customText,
            defaultComparator: FIELD_MATCHING_OPTIONS[type].default,
          })
        : fields.filter((each) => each.type === type).reduce((left, { key }) => removeField(left, key), fields),
    )
  }
  const change = (changes: Partial<EditedField>) => field && changeFields((fields) => changeField(fields, field.key, changes))

  return (
    <div className="profile-field-row">
      <Checkbox value={Boolean(field)} onChange={toggle} id={id} />
      <label htmlFor={id}>{label}</label>
      {field && (
        <Button variant="quiet" size="small" aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
          {t('options', 'Options')}
        </Button>
      )}
      {field && isOpen && (
        <SettingsPanel closeLabel={t('hide_settings', 'Hide Settings')} close={() => setIsOpen(false)}>
          <CustomFieldItemOptions {...{ field, change }} />
          <CustomFieldItemComparatorSelector {...{ field, change }} />
          <CustomFieldItemWeightSelector {...{ field, change }} />
        </SettingsPanel>
      )}
    </div>
  )
}
