import { useSendPasswordResetForEmailMutation } from 'qv-core/graphql/user/generated/mutations'
import { useState } from 'react'
import { useAction } from '../../components/generic/useAction'
import { useResendCooldown } from '../../components/questEdition/account/useResendCooldown'
import { emailProblem } from '../../components/questEdition/editionRules'
import { EmailField, SkyForm, TamberlySignupFooter } from '../../components/questEdition/SkyForm'
import { SkyPage } from '../../components/questEdition/SkyPage'
import { Button } from '../../dsc/button/Button'

export default function TamberlyForgotPasswordPage() {
  const [email, setEmail] = useState('')
  const [problem, setProblem] = useState<string>()
  const [sendReset] = useSendPasswordResetForEmailMutation()
  const [isSent, setIsSent] = useState(false)
  const [send, { isRunning, error }] = useAction(
    async () => {
      await sendReset({ variables: { email: email.trim(), host: 'sfl' } })
      setIsSent(true)
    },
    { showsError: true },
  )
  const { isCoolingDown, startCooldown } = useResendCooldown()

  function submit() {
    const newProblem = emailProblem(email)
    setProblem(newProblem)
    if (newProblem) return
    startCooldown()
    send()
  }
  const isSending = isCoolingDown || isRunning
  return (
    <SkyPage>
      <SkyForm title="FORGOT PASSWORD" failure={error} onSubmit={submit}>
        {isSent ? (
          <p role="status">
            A link is on its way to <strong>{email}</strong>, if there is an account for it.
          </p>
        ) : (
          <>
            <p>Enter your email address to reset your password.</p>
            <EmailField value={email} error={problem} onChange={setEmail} />
          </>
        )}
        <Button type="submit" disabled={isSending}>
          {isSending ? 'SENDING...' : isSent ? 'SEND AGAIN' : 'EMAIL ME'}
        </Button>
      </SkyForm>
      <TamberlySignupFooter />
    </SkyPage>
  )
}
