import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { canSendSms } from 'qv-core/config/sms'
import { getQueryParam } from 'qv-core/config/urls'
import { useTranslation } from 'react-i18next'
import { useLocation, useParams } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { MailIcon, PhoneIcon } from '../../../dsc/icons'
import { ExistingAccountFooter } from '../ExistingAccountFooter'
import { LanguageChoice } from '../LanguageChoice'
import { EmailSignupForm } from './EmailSignupForm'
import { PhoneSignupForm } from './PhoneSignupForm'
import { SignupGroup } from './SignupGroup'
import { StepHeader } from './StepHeader'
import type { StepProps } from './signupSteps'

/** Asks how the person will log in. */
export function StepOne(step: StepProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.signup.stepOne' })
  const { wizard, inputs } = step
  const { membershipGroup } = inputs
  const { shortCode } = useParams()
  const { search } = useLocation()
  // People who only need to log in to open a page (`returnTo`) shouldn't join the site's default group.
  const joinsGroup = shortCode || getQueryParam('groupId', search) || !getQueryParam('returnTo', search)
  const code = joinsGroup ? shortCode || membershipGroup?.settings?.shortCode || getBrandedConfig().defaultGroupCode : undefined
  const { mode, language } = wizard.state
  return (
    <>
      <StepHeader {...step} title={membershipGroup?.settings?.registrationTitle} />
      <SignupGroup group={membershipGroup} />
      <ExistingAccountFooter groupCode={code} />
      {!getQueryParam('lng', search) && (
        <LanguageChoice
          language={language}
          onChange={(chosen) => {
            wizard.clearErrorMessage('email')
            wizard.change({ language: chosen })
          }}
        />
      )}
      {mode === 'email' && <EmailSignupForm {...step} />}
      {mode === 'phone' && <PhoneSignupForm {...step} />}
      {(mode !== 'email' || canSendSms()) && (
        <Button
          variant="secondary"
          icon={mode === 'email' ? <PhoneIcon size={18} /> : <MailIcon size={18} />}
          onClick={() => {
            wizard.clearErrorMessage()
            wizard.change({ mode: mode === 'email' ? 'phone' : 'email' })
          }}
        >
          {mode === 'email' ? t('signup_with_phone', 'Sign up with your phone') : t('signup_with_email', 'Sign up with your email')}
        </Button>
      )}
    </>
  )
}
