import { useApolloClient } from '@apollo/client/react'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { VerifySmsCode } from 'qv-core/graphql/user/generated/mutations'
import { useTranslation } from 'react-i18next'
import { isCodeAccepted, sendPhoneCode } from '../phone/phoneVerification'
import { SmsVerification } from '../phone/SmsVerification'
import type { StepProps } from './signupSteps'
import { UsernameField } from './UsernameField'

export function PhoneSignupForm({ wizard }: StepProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.signup.stepOne' })
  const client = useApolloClient()
  const { state, change, clearErrorMessage, handlerNextStep } = wizard

  const takenMessage =
    getBrandedConfig().customErrorMessages?.signupPhoneAlreadyExists ??
    t('phone_already_exists', 'This phone number already has an account.')

  async function checkCode(phone: string, code: string) {
    // The code is already verified: an error in another field kept the user on this step.
    if (phone === state.phone && code === state.phoneCode) return handlerNextStep().then(() => true)
    const verification = client.mutate({ mutation: VerifySmsCode, variables: { input: { phone, code } } })
    const result = await isCodeAccepted(verification, takenMessage)
    // The same code is used once more, to log in to the new account.
    if (result === true) handlerNextStep({ phone, phoneCode: code, phoneProof: (await verification).data?.verifySmsCode?.proof ?? '' })
    return result
  }

  return (
    <>
      {state.isAnonymous && <UsernameField wizard={wizard} />}
      <SmsVerification
        phone={state.phone}
        setPhone={(phone) => {
          clearErrorMessage()
          change({ phone, phoneCode: '' })
        }}
        sendCode={(phone) => sendPhoneCode(client, phone)}
        checkCode={checkCode}
      />
    </>
  )
}
