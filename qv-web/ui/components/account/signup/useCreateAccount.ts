import { useApolloClient } from '@apollo/client/react'
import { errorCode } from 'qv-core/client/errorCode'
import { loginWithPassword, smsLogin } from 'qv-core/client/login'
import { setSessionToken } from 'qv-core/client/sessionToken'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { type CreateUserMutation, useCreateUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { logger } from 'qv-core/services/logger'
import { leavePage } from 'qv-core/utilities/useConfirmBeforeUnload'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { getErrorMessage } from '../../generic/useErrorToast'
import { APPROVAL_NOTICE } from '../join/useJoinGroup'
import { needsJoinApproval } from './joinApproval'
import { newUserInput, type SignupTarget } from './newUserInput'
import type { SignupState } from './signupState'
import { clearSignupAnswers } from './signupStorage'

const log = logger('SignupPage')

type NewAccount = NonNullable<CreateUserMutation['createUser']>

/** Logs in to the new account. The code that verified the phone number is accepted once more for this. */
async function logIn({ email, username, phone, usedSMS }: NewAccount, { password, phoneCode }: SignupState) {
  const [, reply] =
    (await (usedSMS
      ? smsLogin.verifyCode({ phone: phone ?? '', code: phoneCode, alreadyVerified: true })
      : loginWithPassword(email || username || '', password))) ?? []
  if (!reply?.token) throw new Error(reply?.message ?? "You're account was created but we couldn't log you in. Please login!")
  setSessionToken(reply.token)
}

/** Creates the account, logs in and leaves the page with a full reload. */
export function useCreateAccount(target: SignupTarget, destination: string) {
  const { t } = useTranslation()
  const client = useApolloClient()
  const [createUser, { error }] = useCreateUserMutation()
  const [isRunning, setIsRunning] = useState(false)

  async function logInAndLeave(account: NewAccount, state: SignupState) {
    await client.clearStore().catch((failure) => log.error(failure))
    try {
      await logIn(account, state)
    } catch (failure) {
      log.error('ERROR: Login failed -> ', failure)
      return leavePage(() => window.location.assign('/login'))
    }
    // Invited people read on the group's page whether there is anything left to do.
    if (needsJoinApproval(state, target)) window.alert(APPROVAL_NOTICE)
    leavePage(() => window.location.assign(destination))
  }

  function showError(failure: unknown) {
    if (errorCode(failure) !== 'EMAIL_TAKEN') return window.alert(getErrorMessage(failure))
    window.alert(
      getBrandedConfig().customErrorMessages?.signupEmailAlreadyExists ??
        t('common:imports.qvWeb.ui.pages.signup.stepOne.email_already_exists', 'Email already exists.'),
    )
  }

  async function create(state: SignupState) {
    // Stays true until the browser has left the page, as a second click would create a second account.
    setIsRunning(true)
    try {
      const { data } = await createUser({ variables: newUserInput(state, target) })
      if (!data?.createUser) throw new Error('An unexpected error occurred.')
      clearSignupAnswers()
      await logInAndLeave(data.createUser, state)
    } catch (failure) {
      log.error('Create User Error', failure)
      showError(failure)
      setIsRunning(false)
    }
  }
  return { create, isRunning, error }
}
