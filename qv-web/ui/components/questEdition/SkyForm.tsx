import type { FormEvent, ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { ButtonLink } from '../../dsc/button/Button'
import { KeyIcon, MailIcon } from './editionIcons'
import { SkyField, type SkyFieldProps } from './SkyField'
import { BackButton, SkyError } from './SkyPage'

interface SkyFormProps {
  title?: string
  /** Why it could not be submitted. */
  failure?: string
  onSubmit(): void
  children: ReactNode
}

export function SkyForm({ title, failure, onSubmit, children }: SkyFormProps) {
  function submit(event: FormEvent) {
    event.preventDefault()
    onSubmit()
  }
  return (
    <form className="sky-card" onSubmit={submit} noValidate>
      {title && <h1>{title}</h1>}
      <SkyError>{failure}</SkyError>
      {children}
    </form>
  )
}

type AccountFieldProps = Omit<SkyFieldProps, 'label' | 'type' | 'icon'>

export const EmailField = (props: AccountFieldProps) => (
  <SkyField {...props} label="Email" type="email" autoComplete="email" icon={<MailIcon />} />
)

export const PasswordField = (props: AccountFieldProps) => <SkyField {...props} label="Password" type="password" icon={<KeyIcon />} />

interface NewPassword {
  password: string
  passwordConfirm: string
}

interface NewPasswordFieldsProps {
  value: NewPassword
  problems: Partial<NewPassword>
  onChange(part: Partial<NewPassword>): void
}

export const NewPasswordFields = ({ value, problems, onChange }: NewPasswordFieldsProps) => (
  <>
    <PasswordField
      autoComplete="new-password"
      value={value.password}
      error={problems.password}
      onChange={(password) => onChange({ password })}
    />
    <SkyField
      label="Verify Password"
      type="password"
      autoComplete="new-password"
      icon={<KeyIcon />}
      value={value.passwordConfirm}
      error={problems.passwordConfirm}
      onChange={(passwordConfirm) => onChange({ passwordConfirm })}
    />
  </>
)

/** The links below a login form: back, and to the sign-up. */
export function TamberlySignupFooter({ hasBack = true }: { hasBack?: boolean }) {
  const navigate = useNavigate()
  return (
    <div className="sky-actions">
      {hasBack && <BackButton onClick={() => navigate(-1)} />}
      <ButtonLink variant="quiet" to="/sfl/signup">
        SIGNUP
      </ButtonLink>
    </div>
  )
}
