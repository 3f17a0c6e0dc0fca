import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { RadioTags } from '../../../dsc/input/RadioTags'
import { useCardEdit } from '../../card/edit/useCardEdit'
import { AdvancedSettingsContainer } from '../../editing/AdvancedSettingsContainer'
import { EditFields } from '../../editing/EditFields'
import { useCardValues } from '../../editing/useCardValues'
import { CustomFieldCreator } from '../../group/screens'
import { ADVANCED_PERMISSIONS, advancedSettings, LIBRARY_SETTINGS } from './librarySettings'

const GENERAL = 'General'
const SIGNUP_FORMS = 'Signup Forms'

export function LibrarySettingsTab() {
  const { getFeatureConstraintsForField } = useCardValues()
  const [tab, setTab] = useState(GENERAL)
  return (
    <>
      {getFeatureConstraintsForField('customSignupFields') && (
        <div className="chosen-records">
          <RadioTags
            target="tab"
            options={[GENERAL, SIGNUP_FORMS].map((value) => ({ value, text: value }))}
            selected={tab}
            handleRadio={(_target, chosen) => setTab(chosen)}
          />
        </div>
      )}
      {tab === GENERAL ? <General /> : <SignupQuestions />}
    </>
  )
}

function General() {
  const { card } = useCardEdit()
  const { getFeatureConstraintsForField } = useCardValues()
  return (
    <>
      <EditFields fields={LIBRARY_SETTINGS} />
      {ADVANCED_PERMISSIONS.some(getFeatureConstraintsForField) && (
        <AdvancedSettingsContainer>
          <EditFields fields={advancedSettings(card.library_settings?.customRoles ?? [])} />
        </AdvancedSettingsContainer>
      )}
    </>
  )
}

function SignupQuestions() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.library' })
  const { state, handleUpdateState } = useCardValues()
  return (
    <>
      <p>
        {t(
          'gather_information',
          'Gather information from your users when they sign up. These fields will appear on the third step of signup.',
        )}
      </p>
      <CustomFieldCreator
        customSignupFields={state.customSignupFields ?? []}
        changeFields={(change) => handleUpdateState(({ customSignupFields }) => ({ customSignupFields: change(customSignupFields ?? []) }))}
        newField={{ showOnSignup: true, defaultComparator: 'MULTI_AND_POS' }}
      />
    </>
  )
}
