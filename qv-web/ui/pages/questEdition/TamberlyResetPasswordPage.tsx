import { useResetPasswordWithTokenMutation } from 'qv-core/graphql/user/generated/mutations'
import { useState } from 'react'
import { useParams } from 'react-router'
import { useAction } from '../../components/generic/useAction'
import { hasNoProblems, newPasswordProblems } from '../../components/questEdition/editionRules'
import { NewPasswordFields, SkyForm, TamberlySignupFooter } from '../../components/questEdition/SkyForm'
import { SkyPage } from '../../components/questEdition/SkyPage'
import { Button, ButtonLink } from '../../dsc/button/Button'
import { CheckmarkIcon } from '../../dsc/icons'

/** The page behind the link in the password reset email. */
export default function TamberlyResetPasswordPage() {
  const { token = '' } = useParams()
  const [passwords, setPasswords] = useState({ password: '', passwordConfirm: '' })
  const [problems, setProblems] = useState<Partial<typeof passwords>>({})
  const [resetPassword] = useResetPasswordWithTokenMutation()
  const [reset, { isRunning, isDone, error }] = useAction(() => resetPassword({ variables: { token, ...passwords } }), {
    showsError: true,
  })

  function submit() {
    const newProblems = newPasswordProblems(passwords.password, passwords.passwordConfirm)
    setProblems(newProblems)
    if (hasNoProblems(newProblems)) reset()
  }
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
        <SkyForm title="RESET PASSWORD" failure={error} onSubmit={submit}>
          <NewPasswordFields
            value={passwords}
            problems={problems}
            onChange={(part) => setPasswords((previous) => ({ ...previous, ...part }))}
          />
          <Button type="submit" loading={isRunning}>
            RESET
          </Button>
        </SkyForm>
      )}
      <TamberlySignupFooter hasBack={!isDone} />
    </SkyPage>
  )
}
