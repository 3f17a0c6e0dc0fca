import { useCurrentUser } from 'qv-core/client/currentUser'
import { useUpdatePermissionsMutation, useUpdateUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { type FormEvent, type ReactNode, useState } from 'react'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { CheckmarkIcon, CloseIcon, LogOutIcon, PencilIcon } from '../../../dsc/icons'
import { GuardianFeatureSet } from '../../account/childFeatures'
import { useAvailabilityChecks } from '../../account/signup/useAvailabilityChecks'
import { useChangePassword } from '../../account/useChangePassword'
import { useAction } from '../../generic/useAction'
import { useLogout } from '../../navigation/useLogout'
import { emailProblem, hasNoProblems, loginPasswordProblem, nameProblem, newPasswordProblems } from '../editionRules'
import { SkyField } from '../SkyField'
import { SkyError } from '../SkyPage'
import { FeatureSetToggle } from './FeatureSetToggle'
import { withFeature } from './featureSets'
import { SignupCodes } from './SignupCodes'
import { VerificationReminder } from './VerificationReminder'

/** A guardian's own account, and the codes with which children sign up. */
export default function GuardianSettings() {
  return (
    <>
      <GuardianNameField />
      <GuardianEmailField />
      <ChangePasswordField />
      <AdvancedGuardianSettings />
      <SignupCodes />
      <LogoutButton />
    </>
  )
}

interface SettingsFieldProps {
  title: string
  /** Shown until the field is edited. */
  value: ReactNode
  isEditing: boolean
  isSaving: boolean
  onEdit(): void
  onCancel(): void
  /** Validates the input, and saves it if it is valid. */
  onSubmit(): void
  children: ReactNode
}

/** A setting that is edited in place, with buttons to edit, save and cancel. */
function SettingsField({ title, value, isEditing, isSaving, onEdit, onCancel, onSubmit, children }: SettingsFieldProps) {
  function submit(event: FormEvent) {
    event.preventDefault()
    onSubmit()
  }
  return (
    <form className="sky-card" onSubmit={submit} noValidate>
      <header className="settings-row">
        <h2>{title}</h2>
        {/* One button for both, so that it keeps the focus. */}
        <IconButton
          label={`${isEditing ? 'Cancel' : 'Edit'} ${title}`}
          variant="secondary"
          disabled={isSaving}
          onClick={isEditing ? onCancel : onEdit}
        >
          {isEditing ? <CloseIcon /> : <PencilIcon />}
        </IconButton>
        {isEditing && (
          <IconButton type="submit" label={`Save ${title}`} variant="primary" loading={isSaving}>
            <CheckmarkIcon />
          </IconButton>
        )}
      </header>
      {isEditing ? children : <div>{value}</div>}
    </form>
  )
}

/** Saves the guardian's profile. The field stays open until the server has confirmed it. */
function useGuardianChange() {
  const { currentUser, refetchCurrentUser } = useCurrentUser()
  const [isEditing, setIsEditing] = useState(false)
  const [updateUser] = useUpdateUserMutation()
  const [save, { isRunning, error }] = useAction(
    async (change: { full_name?: string; email?: string }) => {
      if (currentUser) await updateUser({ variables: { _id: currentUser._id, ...change } })
      await refetchCurrentUser()
      setIsEditing(false)
    },
    { showsError: true },
  )
  return { currentUser, profile: currentUser?.profile, isEditing, setIsEditing, save, isSaving: isRunning, failure: error }
}

function GuardianNameField() {
  const { profile, isEditing, setIsEditing, save, isSaving, failure } = useGuardianChange()
  const [name, setName] = useState('')
  const [problem, setProblem] = useState<string>()

  function edit() {
    setName(profile?.full_name ?? '')
    setIsEditing(true)
  }
  function submit() {
    const newProblem = nameProblem(name)
    setProblem(newProblem)
    if (!newProblem) save({ full_name: name })
  }
  return (
    <SettingsField
      title="name"
      value={profile?.full_name}
      isEditing={isEditing}
      isSaving={isSaving}
      onEdit={edit}
      onCancel={() => setIsEditing(false)}
      onSubmit={submit}
    >
      <SkyField label="name" autoComplete="name" value={name} error={problem ?? failure} onChange={setName} />
    </SettingsField>
  )
}

function GuardianEmailField() {
  const { currentUser, profile, isEditing, setIsEditing, save, isSaving, failure } = useGuardianChange()
  const [email, setEmail] = useState('')
  const [problem, setProblem] = useState<string>()
  const [isSent, setIsSent] = useState(false)
  const checks = useAvailabilityChecks({ setErrorMessage: (_, message) => setProblem(message) })
  const currentEmail = profile?.email ?? ''

  function edit() {
    setEmail(currentEmail)
    setProblem(undefined)
    setIsEditing(true)
  }
  function changeEmail(text: string) {
    setEmail(text)
    setProblem(undefined)
    // The user's own address isn't checked, because it would count as taken.
    checks.email.check(text.trim().toLowerCase() === currentEmail ? '' : text.trim())
  }
  async function submit() {
    const newProblem = emailProblem(email) ?? problem
    setProblem(newProblem)
    if (!newProblem && (await save({ email: email.trim() }))) setIsSent(email.trim().toLowerCase() !== currentEmail)
  }
  const value = (
    <>
      {currentEmail}
      {currentUser?.isVerified ? (
        isSent && <p role="status">We have sent you a link. The new address takes effect once you open it.</p>
      ) : (
        <VerificationReminder />
      )}
    </>
  )
  return (
    <SettingsField
      title="email"
      value={value}
      isEditing={isEditing}
      isSaving={isSaving}
      onEdit={edit}
      onCancel={() => setIsEditing(false)}
      onSubmit={submit}
    >
      <SkyField
        label="email"
        type="email"
        autoComplete="email"
        value={email}
        error={problem ?? failure}
        isPending={checks.email.isChecking}
        onChange={changeEmail}
      />
    </SettingsField>
  )
}

const NO_PASSWORDS = { current: '', password: '', passwordConfirm: '' }
type Passwords = typeof NO_PASSWORDS

const PASSWORD_FIELDS: { name: keyof Passwords; label: string }[] = [
  { name: 'current', label: 'current password' },
  { name: 'password', label: 'new password' },
  { name: 'passwordConfirm', label: 'verify new password' },
]

function ChangePasswordField() {
  const [isEditing, setIsEditing] = useState(false)
  const [passwords, setPasswords] = useState(NO_PASSWORDS)
  const [problems, setProblems] = useState<Partial<Record<keyof Passwords, string>>>({})
  const changePassword = useChangePassword()
  const [save, { isRunning, error }] = useAction(
    async () => {
      const { current, password, passwordConfirm } = passwords
      await changePassword({ oldPassword: current, newPassword: password, newPasswordConfirmation: passwordConfirm })
      setPasswords(NO_PASSWORDS)
      setIsEditing(false)
    },
    { showsError: true },
  )
  function cancel() {
    setPasswords(NO_PASSWORDS)
    setProblems({})
    setIsEditing(false)
  }
  function submit() {
    const { current, password, passwordConfirm } = passwords
    const newProblems = { current: loginPasswordProblem(current), ...newPasswordProblems(password, passwordConfirm) }
    setProblems(newProblems)
    if (hasNoProblems(newProblems)) save()
  }
  return (
    <SettingsField
      title="password"
      value="**************"
      isEditing={isEditing}
      isSaving={isRunning}
      onEdit={() => setIsEditing(true)}
      onCancel={cancel}
      onSubmit={submit}
    >
      <SkyError>{error}</SkyError>
      {PASSWORD_FIELDS.map(({ name, label }) => (
        <SkyField
          key={name}
          label={label}
          type="password"
          autoComplete="off"
          value={passwords[name]}
          error={problems[name]}
          onChange={(text) => setPasswords((previous) => ({ ...previous, [name]: text }))}
        />
      ))}
    </SettingsField>
  )
}

function AdvancedGuardianSettings() {
  const { currentUser, refetchCurrentUser } = useCurrentUser()
  const [isOpen, setIsOpen] = useState(false)
  const [updatePermissions] = useUpdatePermissionsMutation()
  const { AllowChildrenAccountSwitching: feature } = GuardianFeatureSet

  async function change(isOn: boolean) {
    await updatePermissions({ variables: { input: { featureSets: withFeature(currentUser?.featureSets, feature, isOn) } } })
    await refetchCurrentUser()
  }
  return (
    <section className="sky-card">
      <header className="settings-row">
        <h2>Advanced Guardian Settings</h2>
        <IconButton label="Advanced settings" variant="secondary" aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
          {isOpen ? <CheckmarkIcon /> : <PencilIcon />}
        </IconButton>
      </header>
      {isOpen && (
        <>
          <div className="settings-row">
            <span className="settings-name">Hero Switcher Access</span>
            <FeatureSetToggle label="Hero Switcher Access" isOn={Boolean(currentUser?.featureSets?.includes(feature))} onChange={change} />
          </div>
          <p>
            Your heroes can switch without your password. Those who signed up with a code can only switch to others with the same code, once
            you have logged in on their device. Choose a hero there before you hand it over.
          </p>
        </>
      )}
    </section>
  )
}

function LogoutButton() {
  const logOut = useLogout('/landing/sfl')
  const [leave, { isRunning }] = useAction(() => logOut())
  return (
    <Button variant="secondary" icon={<LogOutIcon />} loading={isRunning} onClick={leave}>
      Logout
    </Button>
  )
}
