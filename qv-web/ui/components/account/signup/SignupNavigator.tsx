import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { ArrowLeftIcon } from '../../../dsc/icons'
import './SignupNavigator.css'
import type { SignupWizard } from './useSignupWizard'

interface SignupNavigatorProps {
  wizard: SignupWizard
  canSkip?: boolean
  /** Replaces the button of the last step. */
  children?: ReactNode
}

export function SignupNavigator({ wizard, canSkip, children }: SignupNavigatorProps) {
  const { t } = useTranslation()
  const { currentStep, stepCount, hasOwnNextButton, isBlocked, isAwaitingCheck, handlerNextStep, handlerPrevStep } = wizard
  const isFirst = currentStep === 0
  const isLast = currentStep === stepCount - 1
  return (
    <div className="signup-navigator">
      {!isFirst && (
        <IconButton label={t('common:back', 'Back')} onClick={handlerPrevStep}>
          <ArrowLeftIcon />
        </IconButton>
      )}
      {canSkip && !isFirst && !isLast && (
        <Button variant="quiet" onClick={() => handlerNextStep()}>
          {t('common:global.verbs.skip', 'Skip')}
        </Button>
      )}
      {isLast && children}
      {!isLast && !hasOwnNextButton && (
        <Button disabled={isBlocked} loading={isAwaitingCheck} onClick={() => handlerNextStep()}>
          {t('common:global.next', 'Next')}
        </Button>
      )}
    </div>
  )
}
