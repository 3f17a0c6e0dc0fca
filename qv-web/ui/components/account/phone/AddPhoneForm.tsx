import { useApolloClient } from '@apollo/client/react'
import { AddPhoneToUser } from 'qv-core/graphql/user/generated/mutations'
import { useState } from 'react'
import { isCodeAccepted, sendPhoneCode } from './phoneProof'
import { SmsVerification } from './SmsVerification'

/** Gives the account of whoever is logged in a phone number. */
export function AddPhoneForm({ handleNextStep }: { handleNextStep(): void }) {
  const client = useApolloClient()
  const [phone, setPhone] = useState('')

  async function addPhone(number: string, code: string) {
    const isRight = await isCodeAccepted(client.mutate({ mutation: AddPhoneToUser, variables: { input: { phone: number, code } } }))
    if (isRight) handleNextStep()
    return isRight
  }
  return <SmsVerification phone={phone} setPhone={setPhone} sendCode={(number) => sendPhoneCode(client, number)} checkCode={addPhone} />
}
