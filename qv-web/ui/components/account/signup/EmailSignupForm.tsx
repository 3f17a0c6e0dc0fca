import { APP_CONFIG } from 'qv-core/config/appConfig'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { TextField } from '../../../dsc/input/TextField'
import type { LocationValue } from '../../../dsc/location/locationValue'
import { Lightbox } from '../../../dsc/overlay/Lightbox'
import { ANONYMOUS_SIGNUP_COUNTRIES } from '../../generic/countries'
import { passwordRule } from '../passwordProblem'
import { AnonymousChoice } from './AnonymousChoice'
import { AnonymousWarningPrompt } from './AnonymousWarningPrompt'
import { EmailLoginLink } from './EmailLoginLink'
import { LocationSelectButton } from './LocationSelectButton'
import { StepForm } from './StepForm'
import type { StepProps } from './signupSteps'
import { UsernameField } from './UsernameField'

export function EmailSignupForm({ wizard, inputs }: StepProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.signup.stepOne' })
  const { state, errorMessage, checks, change, clearErrorMessage } = wizard
  const [isWarningOpen, setIsWarningOpen] = useState(false)
  const isOffered = APP_CONFIG.public.allowAnonymousSignups && ANONYMOUS_SIGNUP_COUNTRIES.includes(state.country)

  function edit(changes: Partial<typeof state>) {
    clearErrorMessage('email', 'username')
    change(changes)
  }

  function chooseAnonymity(isAnonymous: boolean) {
    clearErrorMessage()
    // A prepared account may have a profile picture, which would reveal the user's identity.
    change(isAnonymous ? { isAnonymous, profilePhoto: '' } : { isAnonymous })
  }

  function chooseCountry(country: string, location: LocationValue) {
    if (ANONYMOUS_SIGNUP_COUNTRIES.includes(country)) setIsWarningOpen(true)
    else if (country !== state.country) chooseAnonymity(false)
    edit({ country, location })
  }

  return (
    <StepForm wizard={wizard}>
      <LoaderBar isLoading={checks.email.isChecking || checks.username.isChecking} />
      <Lightbox isMounted={isWarningOpen} extraModalBodyClass="warning-dark">
        <AnonymousWarningPrompt
          onClose={(isAnonymous) => {
            if (isAnonymous) chooseAnonymity(true)
            setIsWarningOpen(false)
          }}
        />
      </Lightbox>
      <LocationSelectButton country={state.country} location={state.location} onChange={chooseCountry} />
      {/* Also shown to people who have already chosen to be anonymous, so that they can undo it. */}
      {(isOffered || state.isAnonymous) && <AnonymousChoice isAnonymous={state.isAnonymous} onChange={chooseAnonymity} />}
      {state.isAnonymous && <UsernameField wizard={wizard} />}
      <TextField
        type="email"
        name="email"
        autoComplete="off"
        maxLength={256}
        label={t('email', 'Email')}
        // The claim link was sent to this address and proves only that the person owns it, so it can't be changed.
        disabled={Boolean(inputs.claimToken && state.email)}
        isPending={checks.email.isChecking}
        error={errorMessage.email}
        value={state.email}
        onChange={(email) => {
          edit({ email })
          checks.email.check(email)
        }}
      />
      {checks.email.takenName === state.email && state.email && <EmailLoginLink email={state.email} />}
      <TextField
        type="password"
        name="password"
        autoComplete="new-password"
        maxLength={256}
        label={t('password', 'Password')}
        error={errorMessage.password}
        hint={errorMessage.password ? undefined : passwordRule()}
        value={state.password}
        onChange={(password) => edit({ password })}
      />
      <TextField
        type="password"
        name="passwordVerification"
        autoComplete="new-password"
        maxLength={256}
        label={t('password_verification', 'Repeat password')}
        value={state.passwordVerification}
        onChange={(passwordVerification) => edit({ passwordVerification })}
      />
    </StepForm>
  )
}
