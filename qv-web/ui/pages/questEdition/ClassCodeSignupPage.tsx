import { useCurrentUser } from 'qv-core/client/currentUser'
import { useCreateChildUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { useGuardianOfVerificationCodeQuery } from 'qv-core/graphql/user/generated/queries'
import { useState } from 'react'
import { useParams } from 'react-router'
import { isEphemeralUser } from '../../components/account/userKinds'
import { useAction } from '../../components/generic/useAction'
import { HeroLogoutWarning } from '../../components/questEdition/account/HeroLogoutWarning'
import { useSwitchAccount } from '../../components/questEdition/account/useSwitchAccount'
import { CakeIcon, PersonIcon } from '../../components/questEdition/editionIcons'
import { ageProblem, hasNoProblems, nameProblem, normalizeCode, termsProblem } from '../../components/questEdition/editionRules'
import { useFamily } from '../../components/questEdition/heroes/useFamily'
import { SkyField } from '../../components/questEdition/SkyField'
import { SkyForm } from '../../components/questEdition/SkyForm'
import { BackLink, SkyPage } from '../../components/questEdition/SkyPage'
import { TamberlyLoader } from '../../components/questEdition/TamberlyLoader'
import { Button, ButtonLink } from '../../dsc/button/Button'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { useDelayedLoading } from '../../dsc/feedback/useDelayedLoading'
import { hasNoTerms, TermsLine } from './TermsLine'

/** Lets a child sign up with a code from a guardian or teacher. The account has only a name and an age. */
export default function ClassCodeSignupPage() {
  const { code = '' } = useParams()
  const { data, error, refetch } = useGuardianOfVerificationCodeQuery({ variables: { code } })
  const guardian = data?.guardianOfVerificationCode
  const { currentUser } = useCurrentUser()
  const classmates = useFamily().items
  // On a device that a class shares, its heroes can switch to each other.
  const canSwitchBack = classmates?.length !== 0 && currentUser?.guardianCode === normalizeCode(code)
  const [name, setName] = useState('')
  const [age, setAge] = useState('')
  const [termsAccepted, setTermsAccepted] = useState(hasNoTerms)
  const [problems, setProblems] = useState<{ name?: string; age?: string; terms?: string }>({})
  const enterAccount = useSwitchAccount()
  const [createChild] = useCreateChildUserMutation()

  const [create, { isRunning, error: failure }] = useAction(
    async () => {
      const input = { name, simple: { age: Number(age), name } }
      const { data } = await createChild({ variables: { input, childVerificationCode: code } })
      await enterAccount(data?.createChildUser?.token, '/my-quests?profile-editor=open')
    },
    { showsError: true },
  )
  const isSlow = useDelayedLoading(isRunning)

  function submit() {
    const newProblems = { name: nameProblem(name, 'Please enter a name'), age: ageProblem(age), terms: termsProblem(termsAccepted) }
    setProblems(newProblems)
    if (hasNoProblems(newProblems)) create()
  }

  if (isSlow && isRunning) return <TamberlyLoader loadingText="Creating Account..." />
  if (!guardian) {
    return (
      <SkyPage>
        {error && <LoadFailure error={error} retry={refetch} />}
        {data && (
          <section className="sky-card" role="alert">
            <h1>Invalid Code</h1>
            <p>Please ask your guardian or your teacher for the right one.</p>
          </section>
        )}
        <BackLink to="/landing/sfl" />
      </SkyPage>
    )
  }
  return (
    <SkyPage>
      <SkyForm title="Who are you?" failure={failure} onSubmit={submit}>
        <p>
          This code belongs to <strong>{guardian}</strong>. Is that your guardian or your teacher? If not, go back.
        </p>
        {isEphemeralUser(currentUser) ? (
          <p>
            You are playing as a guest. To keep your hero, go back, press the smiley, then "Verify", and enter <strong>{code}</strong>.
          </p>
        ) : (
          !canSwitchBack && <HeroLogoutWarning />
        )}
        <SkyField label="Name" autoComplete="off" icon={<PersonIcon />} value={name} error={problems.name} onChange={setName} />
        <SkyField
          label="Age"
          type="number"
          inputMode="numeric"
          min={1}
          icon={<CakeIcon />}
          value={age}
          error={problems.age}
          onChange={setAge}
        />
        <TermsLine isAccepted={termsAccepted} error={problems.terms} onChange={setTermsAccepted} />
        <Button type="submit" loading={isRunning}>
          SIGNUP
        </Button>
      </SkyForm>
      <div className="sky-actions">
        <BackLink to="/landing/sfl" />
        <ButtonLink variant="quiet" to="/sfl/login">
          LOGIN
        </ButtonLink>
      </div>
    </SkyPage>
  )
}
