import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { CountedTextArea } from '../../../dsc/input/CountedTextArea'
import { TextField } from '../../../dsc/input/TextField'
import { LocationSelectButton } from './LocationSelectButton'
import { StepForm } from './StepForm'
import { StepHeader } from './StepHeader'
import type { StepProps } from './signupSteps'
import { BIO_MAX_LENGTH } from './signupValidation'

/** Asks for the name and a short bio. */
export function StepTwo(step: StepProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.signup.stepTwo' })
  const { state, errorMessage, change, clearErrorMessage } = step.wizard
  const [asksLocation] = useState(!state.country)

  function edit(changes: Partial<typeof state>) {
    clearErrorMessage()
    change(changes)
  }

  const nameField = (name: 'firstName' | 'lastName', label: string) => (
    <TextField
      name={name}
      autoComplete="off"
      maxLength={256}
      label={label}
      error={errorMessage[name]}
      value={state[name]}
      onChange={(text) => edit({ [name]: text })}
    />
  )
  return (
    <>
      <StepHeader {...step} />
      <StepForm wizard={step.wizard}>
        {asksLocation && (
          <LocationSelectButton
            country={state.country}
            location={state.location}
            onChange={(country, location) => change({ country, location })}
          />
        )}
        <div className="signup-names">
          {nameField('firstName', t('first_name', 'First name'))}
          {nameField('lastName', t('last_name', 'Last name'))}
        </div>
        <CountedTextArea
          name="bio"
          title={t('bio', 'About you')}
          maxCharacter={BIO_MAX_LENGTH}
          minHeight={100}
          error={errorMessage.bio}
          value={state.bio}
          handleChange={({ target }) => edit({ bio: target.value })}
        />
      </StepForm>
    </>
  )
}
