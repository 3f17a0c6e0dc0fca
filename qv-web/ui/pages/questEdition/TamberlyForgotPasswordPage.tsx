import { useSendPasswordResetForEmailMutation } from 'qv-core/graphql/user/generated/mutations'
import { type FormEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { useChange } from '../../components/generic/useChange'
import { MailIcon } from '../../components/questEdition/editionIcons'
import { emailProblem } from '../../components/questEdition/editionRules'
import { SkyField } from '../../components/questEdition/SkyField'
import { BackButton, SkyPage } from '../../components/questEdition/SkyPage'
import { useResendPause } from '../../components/questEdition/useResendPause'
import { Button, ButtonLink } from '../../dsc/button/Button'

export default function TamberlyForgotPasswordPage() {
  const navigate = useNavigate()
  const [email, setEmail] = useState('')
  const [problem, setProblem] = useState<string>()
  const [sendReset] = useSendPasswordResetForEmailMutation()
  const [isSent, setIsSent] = useState(false)
  const [send, { isRunning, failure }] = useChange(
    async () => {
      await sendReset({ variables: { email: email.trim(), host: 'sfl' } })
      setIsSent(true)
    },
    { showsFailure: true },
  )
  const { isPausing, pause } = useResendPause()

  function submit(event: FormEvent) {
    event.preventDefault()
    const found = emailProblem(email)
    setProblem(found)
    if (found) return
    pause()
    send()
  }
  const isSending = isPausing || isRunning
  return (
    <SkyPage>
      <form className="sky-card" onSubmit={submit} noValidate>
        <h1>FORGOT PASSWORD</h1>
        {isSent ? (
          <p role="status">
            A link is on its way to <strong>{email}</strong>, if there is an account for it.
          </p>
        ) : (
          <>
            <p>Enter your email address to reset your password.</p>
            <SkyField
              label="Email"
              type="email"
              autoComplete="email"
              icon={<MailIcon />}
              value={email}
              error={problem ?? failure}
              onChange={setEmail}
            />
          </>
        )}
        <Button type="submit" disabled={isSending}>
          {isSending ? 'SENDING...' : isSent ? 'SEND AGAIN' : 'EMAIL ME'}
        </Button>
      </form>
      <div className="sky-actions">
        <BackButton onClick={() => navigate(-1)} />
        <ButtonLink variant="quiet" to="/sfl/signup">
          SIGNUP
        </ButtonLink>
      </div>
    </SkyPage>
  )
}
