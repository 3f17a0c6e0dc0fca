import { USERNAME_CHARS_REGEX } from 'qv-core/rules/patterns'
import { useTranslation } from 'react-i18next'
import { TextField } from '../../../dsc/input/TextField'
import { usernameMessage } from './signupValidation'
import type { SignupWizard } from './useSignupWizard'

/** The public name of people who sign up anonymously. */
export function UsernameField({ wizard }: { wizard: SignupWizard }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.signup.stepOne' })
  const { state, errorMessage, checks, change, clearErrorMessage, setErrorMessage } = wizard

  function edit(username: string) {
    clearErrorMessage('email')
    if (!USERNAME_CHARS_REGEX.test(username)) return setErrorMessage('username', usernameMessage())
    change({ username })
    checks.username.check(username)
  }
  return (
    <TextField
      name="username"
      autoComplete="off"
      maxLength={256}
      label={t('username', 'Username')}
      isPending={checks.username.isChecking}
      error={errorMessage.username}
      value={state.username}
      onChange={edit}
    />
  )
}
