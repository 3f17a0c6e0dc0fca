import i18next from 'i18next'
import { PASSWORD_REGEX } from 'qv-core/rules/patterns'

/** Both the hint below the field and the error message of an invalid password. */
export const passwordRule = () =>
  i18next.t(
    'common:imports.qvWeb.ui.pages.signup.signupContainer.error.password_length',
    'Use at least 8 characters, including a digit and a symbol such as !, but no spaces, backslashes or letters other than A to Z.',
  )

/** Returns the error message for a new password and its repetition, if there is one. */
export function passwordProblem(password: string, repetition: string): string | undefined {
  if (!PASSWORD_REGEX.test(password)) return passwordRule()
  if (password !== repetition) {
    return i18next.t('common:imports.qvWeb.ui.pages.signup.signupContainer.error.password_match', "The two passwords don't match.")
  }
}
