import { useApolloClient } from '@apollo/client/react'
import { AddPhoneToUser } from 'qv-core/graphql/user/generated/mutations'
import { useState } from 'react'
import { isCodeAccepted, sendPhoneCode } from './phoneVerification'
import { SmsVerification } from './SmsVerification'

export function AddPhoneForm({ handleNextStep }: { handleNextStep(): void }) {
  const client = useApolloClient()
  const [phone, setPhone] = useState('')

  async function addPhone(number: string, code: string) {
    const result = await isCodeAccepted(client.mutate({ mutation: AddPhoneToUser, variables: { input: { phone: number, code } } }))
    if (result === true) handleNextStep()
    return result
  }
  return <SmsVerification phone={phone} setPhone={setPhone} sendCode={(number) => sendPhoneCode(client, number)} checkCode={addPhone} />
}
