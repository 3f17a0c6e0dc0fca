import { loginWithPassword } from 'qv-core/client/login'
import { type FormEvent, useState } from 'react'
import { Link, useNavigate } from 'react-router'
import { useLogIn } from '../../components/account/login/useLogIn'
import { KeyIcon, MailIcon } from '../../components/questEdition/editionIcons'
import { emailProblem, isSound, loginPasswordProblem } from '../../components/questEdition/editionRules'
import { SkyField } from '../../components/questEdition/SkyField'
import { BackButton, SkyPage, Trouble } from '../../components/questEdition/SkyPage'
import { TamberlyLoader } from '../../components/questEdition/TamberlyLoader'
import { Button, ButtonLink } from '../../dsc/button/Button'
import { useDelayedLoading } from '../../dsc/feedback/useDelayedLoading'

export default function TamberlyLoginPage() {
  const navigate = useNavigate()
  const [email, setEmail] = useState('')
  const [password, setPassword] = useState('')
  const [problems, setProblems] = useState<{ email?: string; password?: string }>({})
  const { logIn, isLoading, errorMessage, setErrorMessage } = useLogIn()
  const isSlow = useDelayedLoading(isLoading)

  async function submit(event: FormEvent) {
    event.preventDefault()
    const found = { email: emailProblem(email), password: loginPasswordProblem(password) }
    setProblems(found)
    setErrorMessage(undefined)
    if (!isSound(found)) return
    try {
      if (await logIn(() => loginWithPassword(email.trim(), password))) navigate('/account/switch')
    } catch {
      setErrorMessage({ message: 'There was an error logging in. Please try again soon.' })
    }
  }

  if (isSlow && isLoading) return <TamberlyLoader />
  return (
    <SkyPage>
      <form className="sky-card" onSubmit={submit} noValidate>
        <h1>Welcome back</h1>
        <Trouble>{errorMessage?.message}</Trouble>
        <SkyField
          label="Email"
          type="email"
          autoComplete="email"
          icon={<MailIcon />}
          value={email}
          error={problems.email}
          onChange={setEmail}
        />
        <SkyField
          label="Password"
          type="password"
          autoComplete="current-password"
          icon={<KeyIcon />}
          value={password}
          error={problems.password}
          onChange={setPassword}
        />
        <Button type="submit" loading={isLoading}>
          LOGIN
        </Button>
        <p>
          <Link to="/sfl/forgot-password">FORGOT PASSWORD</Link>
        </p>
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
