import i18next from 'i18next'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { EMAIL_REGEX, USERNAME_REGEX } from 'qv-core/rules/patterns'
import { passwordProblem } from '../passwordProblem'
import { hasMissingAnswers, type QuestionPage } from './questionPages'
import type { SignupState } from './signupState'

// The validation of each sign-up step, as messages for the user. A step without messages is valid.

export type MessageKey =
  'email' | 'username' | 'password' | 'phone' | 'firstName' | 'lastName' | 'bio' | 'profilePhoto' | 'customFields' | 'termsOfService'
export type Messages = Partial<Record<MessageKey, string>>

export const BIO_MAX_LENGTH = 140

export const usernameMessage = () =>
  i18next.t('common:imports.qvWeb.ui.pages.signup.signupContainer.error.username', 'Use 3 to 75 letters (A to Z), digits, "_" or "-".')

export function checkAccount(state: SignupState): Messages {
  if (state.isAnonymous && !USERNAME_REGEX.test(state.username.trim())) return { username: usernameMessage() }
  if (state.mode === 'phone') return {}
  if (!EMAIL_REGEX.test(state.email.trim().toLowerCase())) {
    return { email: i18next.t('common:imports.qvWeb.ui.pages.signup.signupContainer.error.email', 'Please enter your email address.') }
  }
  const password = passwordProblem(state.password, state.passwordVerification)
  return password ? { password } : {}
}

/** At least two characters, or one from a script without capitals: most Chinese and Korean family names have a single character. */
const isName = (text: string) => text.trim().length > 1 || /\p{Lo}/u.test(text)

export function checkProfile({ isAnonymous, firstName, lastName, bio }: SignupState): Messages {
  const error = (key: string, english: string) =>
    i18next.t(`common:imports.qvWeb.ui.pages.signup.signupContainer.error.${key}`, english, { bioMaxLength: BIO_MAX_LENGTH })
  if (!isAnonymous && !isName(firstName))
    return { firstName: error('first_name', 'Please enter your first name, using at least two letters.') }
  if (!isAnonymous && !isName(lastName)) return { lastName: error('last_name', 'Please enter your last name, using at least two letters.') }
  if (bio.length < 3) return { bio: error('short_bio', 'Please say a few words about yourself.') }
  if (bio.length > BIO_MAX_LENGTH) return { bio: error('max_bio', 'Please use at most {{bioMaxLength}} characters.') }
  return {}
}

export const checkQuestions =
  (page: QuestionPage) =>
  ({ customFields }: SignupState): Messages =>
    hasMissingAnswers(page, customFields) ? { customFields: 'Missing required field' } : {}

export function checkConsent({ ofAge, privacyPolicy, termsOfService }: SignupState): Messages {
  const config = getBrandedConfig()
  const error = (key: string, english: string) => ({
    termsOfService: i18next.t(`common:imports.qvWeb.ui.pages.signup.signupContainer.${key}`, english),
  })
  if (!ofAge && !config.signupToggles?.hideAgeConsent) return error('must_be_of_age', 'Please confirm your age.')
  if (config.privacyPolicy && !privacyPolicy) return error('please_agree_to_privacy', 'Please agree to the privacy policy.')
  if (config.termsOfService && !termsOfService) return error('please_agree_to_terms', 'Please agree to the terms of service.')
  return {}
}
