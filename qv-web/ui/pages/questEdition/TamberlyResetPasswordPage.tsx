import { useResetPasswordWithTokenMutation } from 'qv-core/graphql/user/generated/mutations'
import { type FormEvent, useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { useChange } from '../../components/generic/useChange'
import { KeyIcon } from '../../components/questEdition/editionIcons'
import { isSound, newPasswordProblems } from '../../components/questEdition/editionRules'
import { SkyField } from '../../components/questEdition/SkyField'
import { BackButton, SkyPage, Trouble } from '../../components/questEdition/SkyPage'
import { Button, ButtonLink } from '../../dsc/button/Button'
import { CheckmarkIcon } from '../../dsc/icons'

/** Where the mailed link leads. */
export default function TamberlyResetPasswordPage() {
  const { token = '' } = useParams()
  const navigate = useNavigate()
  const [password, setPassword] = useState('')
  const [passwordConfirm, setPasswordConfirm] = useState('')
  const [problems, setProblems] = useState<{ password?: string; passwordConfirm?: string }>({})
  const [resetPassword] = useResetPasswordWithTokenMutation()
  const [reset, { isRunning, isDone, failure }] = useChange(() => resetPassword({ variables: { token, password, passwordConfirm } }), {
    showsFailure: true,
  })

  function submit(event: FormEvent) {
    event.preventDefault()
    const found = newPasswordProblems(password, passwordConfirm)
    setProblems(found)
    if (isSound(found)) reset()
  }
  const field = { type: 'password', autoComplete: 'new-password', icon: <KeyIcon /> }
  return (
    <SkyPage>
      {isDone ? (
        <section className="sky-card" role="status">
          <h1>
            <CheckmarkIcon size={40} /> SUCCESS
          </h1>
          <p>Your password has been reset.</p>
          <ButtonLink to="/sfl/login">LOGIN</ButtonLink>
        </section>
      ) : (
        <form className="sky-card" onSubmit={submit} noValidate>
          <h1>RESET PASSWORD</h1>
          <Trouble>{failure}</Trouble>
          <SkyField {...field} label="Password" value={password} error={problems.password} onChange={setPassword} />
          <SkyField
            {...field}
            label="Verify Password"
            value={passwordConfirm}
            error={problems.passwordConfirm}
            onChange={setPasswordConfirm}
          />
          <Button type="submit" loading={isRunning}>
            RESET
          </Button>
        </form>
      )}
      <div className="sky-actions">
        {!isDone && <BackButton onClick={() => navigate(-1)} />}
        <ButtonLink variant="quiet" to="/sfl/signup">
          SIGNUP
        </ButtonLink>
      </div>
    </SkyPage>
  )
}
