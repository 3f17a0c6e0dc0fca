import { getQueryParam, safeReturnTo } from 'qv-core/config/urls'
import { useState } from 'react'
import { Link, useLocation } from 'react-router'
import { useLogIn } from '../../components/account/login/useLogIn'
import { HeroLogoutWarning } from '../../components/questEdition/account/HeroLogoutWarning'
import { useSwitchAccount } from '../../components/questEdition/account/useSwitchAccount'
import { emailProblem, hasNoProblems, loginPasswordProblem } from '../../components/questEdition/editionRules'
import { EmailField, PasswordField, SkyForm, TamberlySignupFooter } from '../../components/questEdition/SkyForm'
import { SkyPage } from '../../components/questEdition/SkyPage'
import { TamberlyLoader } from '../../components/questEdition/TamberlyLoader'
import { Button } from '../../dsc/button/Button'
import { useDelayedLoading } from '../../dsc/feedback/useDelayedLoading'

export default function TamberlyLoginPage() {
  const enterAccount = useSwitchAccount()
  const { search } = useLocation()
  const [email, setEmail] = useState('')
  const [password, setPassword] = useState('')
  const [problems, setProblems] = useState<{ email?: string; password?: string }>({})
  const { logInWithPassword, isLoading, errorMessage, setErrorMessage } = useLogIn((token) =>
    enterAccount(token, safeReturnTo(getQueryParam('returnTo', search), '/account/switch')),
  )
  const isSlow = useDelayedLoading(isLoading)

  async function submit() {
    const newProblems = { email: emailProblem(email), password: loginPasswordProblem(password) }
    setProblems(newProblems)
    setErrorMessage(undefined)
    if (hasNoProblems(newProblems)) await logInWithPassword(email.trim(), password)
  }

  if (isSlow && isLoading) return <TamberlyLoader />
  return (
    <SkyPage>
      <SkyForm title="Welcome back" failure={errorMessage?.message} onSubmit={submit}>
        <HeroLogoutWarning />
        <EmailField value={email} error={problems.email} onChange={setEmail} />
        <PasswordField autoComplete="current-password" value={password} error={problems.password} onChange={setPassword} />
        <Button type="submit" loading={isLoading}>
          LOGIN
        </Button>
        <p>
          <Link to="/sfl/forgot-password">FORGOT PASSWORD</Link>
        </p>
      </SkyForm>
      <TamberlySignupFooter />
    </SkyPage>
  )
}
