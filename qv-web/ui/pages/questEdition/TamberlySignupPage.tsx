import { getQueryParam } from 'qv-core/config/urls'
import { useCreateGuardianAccountMutation } from 'qv-core/graphql/user/generated/mutations'
import { useState } from 'react'
import { useLocation } from 'react-router'
import { useAvailabilityChecks } from '../../components/account/signup/useAvailabilityChecks'
import { useAction } from '../../components/generic/useAction'
import { HeroLogoutWarning } from '../../components/questEdition/account/HeroLogoutWarning'
import { useSwitchAccount } from '../../components/questEdition/account/useSwitchAccount'
import { PersonIcon } from '../../components/questEdition/editionIcons'
import { emailProblem, hasNoProblems, nameProblem, newPasswordProblems, termsProblem } from '../../components/questEdition/editionRules'
import { SkyField } from '../../components/questEdition/SkyField'
import { EmailField, NewPasswordFields, SkyForm } from '../../components/questEdition/SkyForm'
import { BackButton, BackLink, SkyPage } from '../../components/questEdition/SkyPage'
import { TamberlyLoader } from '../../components/questEdition/TamberlyLoader'
import { Button, ButtonLink } from '../../dsc/button/Button'
import { useDelayedLoading } from '../../dsc/feedback/useDelayedLoading'
import { hasNoTerms, TermsLine } from './TermsLine'

const INITIAL_SIGNUP = { name: '', email: '', password: '', passwordConfirm: '', termsAccepted: hasNoTerms() }
type Signup = typeof INITIAL_SIGNUP

interface StepProps {
  signup: Signup
  change(part: Partial<Signup>): void
}

/** Creates a guardian's account in two steps. A guest's hero becomes its first child. */
export default function TamberlySignupPage() {
  const { search } = useLocation()
  const [isEphemeral] = useState(() => getQueryParam('isEphemeral', search) === 'true')
  const [signup, setSignup] = useState(INITIAL_SIGNUP)
  const [step, setStep] = useState<1 | 2>(1)
  const enterAccount = useSwitchAccount()
  const [createGuardian] = useCreateGuardianAccountMutation()

  const [create, { isRunning, error }] = useAction(
    async () => {
      const { name, email, password } = signup
      const guardianUser = { email: email.trim(), password: password.trim(), profile: { firstName: name, vs: '1.0.0' } }
      const input = { guardianUser, retainCurrentEphemeralUserAsChild: isEphemeral, sendVerificationEmail: true, host: 'sfl' }
      const { data } = await createGuardian({ variables: { input } })
      await enterAccount(data?.createGuardianUser?.token, '/sfl/verify-wall')
    },
    { showsError: true },
  )
  const isSlow = useDelayedLoading(isRunning)
  if (isSlow && isRunning) return <TamberlyLoader loadingText="Creating Account..." />

  const props: StepProps = { signup, change: (part) => setSignup((previous) => ({ ...previous, ...part })) }
  return (
    <SkyPage>
      {step === 1 ? (
        <TamberlySignupStepOne {...props} keepsHero={isEphemeral} onNext={() => setStep(2)} />
      ) : (
        <TamberlySignupStepTwo {...props} failure={error} isRunning={isRunning} onSubmit={create} />
      )}
      {isEphemeral && step === 1 && (
        <p>
          Do you have an account already? Create a code in its settings on another device. Then cancel here, press the smiley and "Verify",
          and enter the code.
        </p>
      )}
      <div className="sky-actions">
        {step === 2 ? <BackButton onClick={() => setStep(1)} /> : !isEphemeral && <BackLink to="/landing/sfl" />}
        <ButtonLink variant="quiet" to={isEphemeral ? '/' : '/sfl/login'}>
          {isEphemeral ? 'CANCEL' : 'LOGIN'}
        </ButtonLink>
      </div>
    </SkyPage>
  )
}

function TamberlySignupStepOne({ signup, change, keepsHero, onNext }: StepProps & { keepsHero: boolean; onNext(): void }) {
  const { name, email } = signup
  const [problems, setProblems] = useState<{ name?: string; email?: string }>({})
  const checks = useAvailabilityChecks({ setErrorMessage: (_, message) => setProblems((previous) => ({ ...previous, email: message })) })

  async function next() {
    const newProblems = { name: nameProblem(name), email: emailProblem(email) }
    // The availability check may already have reported that the address is taken.
    setProblems((previous) => ({ ...newProblems, email: newProblems.email ?? previous.email }))
    if (hasNoProblems(newProblems) && (await checks.email.settle())) onNext()
  }
  return (
    <SkyForm title="For parents and teachers" onSubmit={next}>
      {!keepsHero && <HeroLogoutWarning />}
      <SkyField
        label="Name"
        autoComplete="name"
        icon={<PersonIcon />}
        value={name}
        error={problems.name}
        onChange={(text) => change({ name: text })}
      />
      <EmailField
        value={email}
        error={problems.email}
        isPending={checks.email.isChecking}
        onChange={(text) => {
          setProblems((previous) => ({ ...previous, email: undefined }))
          change({ email: text })
          checks.email.check(text.trim())
        }}
      />
      <Button type="submit">NEXT</Button>
    </SkyForm>
  )
}

interface StepTwoProps extends StepProps {
  failure?: string
  isRunning: boolean
  onSubmit(): void
}

function TamberlySignupStepTwo({ signup, change, failure, isRunning, onSubmit }: StepTwoProps) {
  const { password, passwordConfirm, termsAccepted } = signup
  const [problems, setProblems] = useState<{ password?: string; passwordConfirm?: string; terms?: string }>({})

  function submit() {
    const newProblems = { ...newPasswordProblems(password.trim(), passwordConfirm.trim()), terms: termsProblem(termsAccepted) }
    setProblems(newProblems)
    if (hasNoProblems(newProblems)) onSubmit()
  }
  return (
    <SkyForm title="Choose a password" failure={failure} onSubmit={submit}>
      <p>It opens the door to your side. Heroes don't need one.</p>
      <NewPasswordFields value={signup} problems={problems} onChange={change} />
      <TermsLine isAccepted={termsAccepted} error={problems.terms} onChange={(value) => change({ termsAccepted: value })} />
      <Button type="submit" loading={isRunning}>
        SIGNUP
      </Button>
    </SkyForm>
  )
}
