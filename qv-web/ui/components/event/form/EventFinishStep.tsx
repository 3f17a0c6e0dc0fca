import { getShareAddress } from 'qv-core/config/brandedConfig'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { CHECKBOX_ANIMATION } from '../../../dsc/animation/drawings'
import { LottieAnimation } from '../../../dsc/animation/LottieAnimation'
import { Button, ButtonLink } from '../../../dsc/button/Button'
import { CopyableText } from '../../../dsc/input/CopyableText'
import { useModal } from '../../../dsc/overlay/useModal'
import './EventFinishStep.css'

interface EventFinishStepProps {
  /** Where the event is found. */
  path: string
  /** The way there for whoever has just published it. */
  to?: string
  children?: ReactNode
}

/** Says that an event is out, and gives its address away. */
export function EventFinishStep({ path, to = path, children }: EventFinishStepProps) {
  const { t } = useTranslation()
  const { closeModal } = useModal()
  return (
    <section className="event-group-finish-step">
      <LottieAnimation lottieData={CHECKBOX_ANIMATION} width={110} height={110} customStyle={{ opacity: 1 }} loop={false} />
      <h2>{t('common:success', 'Success!')}</h2>
      <p>{t('common:your_event_has_been_published', 'Your event has been published.')}</p>
      <CopyableText text={getShareAddress(path)} />
      {children}
      <footer>
        <Button variant="secondary" onClick={closeModal}>
          {t('common:close', 'Close')}
        </Button>
        <ButtonLink to={to} onClick={closeModal}>
          {t('common:view_event', 'View Event')}
        </ButtonLink>
      </footer>
    </section>
  )
}
