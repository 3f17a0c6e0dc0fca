import { useDeactivateAccountMutation } from 'qv-core/graphql/user/generated/mutations'
import { useTranslation } from 'react-i18next'
import { Button, ButtonLink } from '../../../dsc/button/Button'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { TextField } from '../../../dsc/input/TextField'
import { useAvailabilityChecks } from '../../account/signup/useAvailabilityChecks'
import { isHero } from '../../account/userKinds'
import { EditScreenItem, EditScreenSheet } from '../../editing/EditScreenItem'
import { useKeepDraft } from '../../editing/FormDraft'
import { useAction } from '../../generic/useAction'
import { useLogout } from '../../navigation/useLogout'
import { PasswordForm } from './PasswordForm'
import './ProfileAccount.css'
import { SaveProfileButton } from './SaveProfileButton'
import type { ProfileForm } from './useProfileForm'

const SOCIAL_ACCOUNTS = [
  { name: 'facebookProfile', leaf: 'facebook', english: 'Facebook' },
  { name: 'twitterProfile', leaf: 'twitter', english: 'Twitter' },
  { name: 'linkedInProfile', leaf: 'linked_in', english: 'LinkedIn' },
  { name: 'instagramProfile', leaf: 'instagram', english: 'Instagram' },
] as const

const MAX_LENGTH = 100
const MAX_SOCIAL_NAME_LENGTH = 300

/** Login and contact details. */
export function ProfileAccount({ form }: { form: ProfileForm }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.darkForms.profileAccount' })
  const { values, change, user, emailProblem, setEmailProblem } = form
  const { email: emailCheck } = useAvailabilityChecks({ setErrorMessage: (_, message) => setEmailProblem(message) })
  // The phone page returns to the profile, so the draft must be kept.
  const keepDraft = useKeepDraft()
  const { phone, email: storedEmail } = user.profile ?? {}

  function changeEmail(email: string) {
    change({ email })
    emailCheck.check(email === storedEmail ? '' : email)
  }
  const phoneLink = (
    <ButtonLink variant="secondary" to="/phone" onClick={keepDraft}>
      {phone ? t('phone.update', 'Change') : t('phone.new', 'Add a phone number')}
    </ButtonLink>
  )
  return (
    <>
      <LoaderBar isLoading={emailCheck.isChecking} />
      <EditScreenSheet>
        <EditScreenItem title={t('phone.title', 'Phone')}>
          {phone ? (
            <TextField aria-label={t('phone.placeholder', 'Phone number')} value={phone} disabled button={phoneLink} />
          ) : (
            <div>{phoneLink}</div>
          )}
        </EditScreenItem>
        <EditScreenItem title={t('email.title', 'Email')}>
          <TextField
            type="email"
            name="email"
            label={t('email.placeholder', 'Email address')}
            maxLength={MAX_LENGTH}
            value={values.email ?? ''}
            error={emailProblem}
            isPending={emailCheck.isChecking}
            hint={
              values.email !== storedEmail &&
              (user.isVerified
                ? t('email.hint', 'It takes effect once you open the link that we send there.')
                : t('email.hint_at_once', 'It takes effect when you save. Please confirm it with the link that we send there.'))
            }
            onChange={changeEmail}
          />
        </EditScreenItem>
        <EditScreenItem title={t('password.title', 'Password')}>
          <PasswordForm password={form.password} />
        </EditScreenItem>
        <EditScreenItem title={t('social_accounts.title', 'Social accounts')}>
          {SOCIAL_ACCOUNTS.map(({ name, leaf, english }) => (
            <TextField
              key={name}
              name={name}
              label={t(`social_accounts.${leaf}`, english)}
              maxLength={MAX_SOCIAL_NAME_LENGTH}
              value={values[name] ?? ''}
              onChange={(text) => change({ [name]: text })}
            />
          ))}
        </EditScreenItem>
      </EditScreenSheet>
      <SaveProfileButton form={form} />
      {/* Heroes can't restore their account, because they can't log in by themselves. */}
      {!isHero(user) && <DeactivateButton />}
    </>
  )
}

function DeactivateButton() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.darkForms.profileAccount.deactivate' })
  const [deactivateAccount] = useDeactivateAccountMutation()
  const logOut = useLogout()

  const [deactivate, { isRunning }] = useAction(
    async () => {
      const { data } = await deactivateAccount()
      if (data?.deactivateAccount) await logOut()
    },
    {
      confirm: t(
        'confirm',
        'Deactivate your account? You can restore it by logging in again. Subscriptions end after the month you have already paid for.',
      ),
      confirmLabel: t('answer', 'Deactivate'),
    },
  )
  return (
    <Button variant="quiet" className="profile-deactivate" loading={isRunning} onClick={deactivate}>
      {t('text', 'Deactivate account')}
    </Button>
  )
}
