import { useApolloClient } from '@apollo/client/react'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { ValidateUserEmail, ValidateUsername } from 'qv-core/graphql/user/generated/queries'
import { EMAIL_REGEX, USERNAME_CHARS_REGEX } from 'qv-core/rules/patterns'
import { useTranslation } from 'react-i18next'
import { useAvailabilityCheck } from '../useAvailabilityCheck'
import { type MessageKey, usernameMessage } from './signupValidation'

/** Checks while the user types whether the email address and the username are available. */
export function useAvailabilityChecks({ setErrorMessage }: { setErrorMessage(key: MessageKey, text?: string): void }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.signup.stepOne' })
  const client = useApolloClient()

  const email = useAvailabilityCheck({
    findError: (text) =>
      EMAIL_REGEX.test(text.toLowerCase()) ? undefined : t('invalid_email', "This isn't a complete email address yet."),
    async isAvailable(text) {
      const { data } = await client.query({ query: ValidateUserEmail, variables: { email: text }, fetchPolicy: 'network-only' })
      return data?.validateUserEmail
    },
    report: (message) => setErrorMessage('email', message),
    texts: {
      checking: t('checking_email', 'Checking this address…'),
      taken: getBrandedConfig().customErrorMessages?.signupEmailAlreadyExists ?? t('email_already_exists', 'Email already exists.'),
    },
  })
  const username = useAvailabilityCheck({
    findError: (text) => (USERNAME_CHARS_REGEX.test(text) ? undefined : usernameMessage()),
    async isAvailable(text) {
      const { data } = await client.query({ query: ValidateUsername, variables: { username: text }, fetchPolicy: 'network-only' })
      return data?.validateUsername
    },
    report: (message) => setErrorMessage('username', message),
    texts: {
      checking: t('checking_username', 'Checking this name…'),
      taken: t('username_already_exists', 'This name is taken.'),
    },
  })
  return { email, username }
}
