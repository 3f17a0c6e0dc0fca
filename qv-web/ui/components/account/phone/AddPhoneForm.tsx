import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { AddPhoneToUser } from 'qv-core/graphql/user/generated/mutations'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { TextField } from '../../../dsc/input/TextField'
import { isCodeAccepted, sendPhoneCode } from './phoneVerification'
import { SmsVerification } from './SmsVerification'

export function AddPhoneForm({ handleNextStep }: { handleNextStep(): void }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.darkForms.profileAccount.password' })
  const client = useApolloClient()
  const { currentUser } = useCurrentUser()
  const [phone, setPhone] = useState('')
  const [password, setPassword] = useState('')

  async function addPhone(number: string, code: string) {
    const variables = { input: { phone: number, code }, password: password || undefined }
    const result = await isCodeAccepted(client.mutate({ mutation: AddPhoneToUser, variables }))
    if (result === true) handleNextStep()
    return result
  }
  return (
    <>
      {currentUser?.hasPassword && (
        <TextField
          type="password"
          name="oldPassword"
          label={t('old', 'Current password')}
          autoComplete="current-password"
          value={password}
          onChange={setPassword}
        />
      )}
      <SmsVerification phone={phone} setPhone={setPhone} sendCode={(number) => sendPhoneCode(client, number)} checkCode={addPhone} />
    </>
  )
}
