import { useCurrentUser } from 'qv-core/client/currentUser'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IntroPageLayout } from '../../components/account/IntroPageLayout'
import { AddPhoneForm } from '../../components/account/phone/AddPhoneForm'
import { CHECKBOX_ANIMATION } from '../../dsc/animation/drawings'
import { LottieAnimation } from '../../dsc/animation/LottieAnimation'
import { ButtonLink } from '../../dsc/button/Button'

export default function AddPhonePage() {
  const { t } = useTranslation()
  const { refetchCurrentUser } = useCurrentUser()
  const [done, setDone] = useState(false)

  function finish() {
    setDone(true)
    refetchCurrentUser()
  }

  return (
    <IntroPageLayout>
      <h1>{t('common:imports.qvWeb.ui.pages.phone.title', 'Your phone number')}</h1>
      {done ? (
        <>
          <LottieAnimation
            lottieData={CHECKBOX_ANIMATION}
            width={175}
            height={175}
            loop={false}
            customStyle={{ opacity: 1, margin: 'auto' }}
          />
          <ButtonLink to="/u/">
            {t('common:imports.qvWeb.ui.components.navigation.secondaryNavigation.back_to_profile', 'Back to profile')}
          </ButtonLink>
        </>
      ) : (
        <AddPhoneForm handleNextStep={finish} />
      )}
    </IntroPageLayout>
  )
}
