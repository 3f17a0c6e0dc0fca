import { getShareUrl } from 'qv-core/config/brandedConfig'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { CHECKBOX_ANIMATION } from '../../../dsc/animation/drawings'
import { LottieAnimation } from '../../../dsc/animation/LottieAnimation'
import { Button, ButtonLink } from '../../../dsc/button/Button'
import { CopyableText } from '../../../dsc/input/CopyableText'
import { useModal } from '../../../dsc/overlay/useModal'
import './EventFinishStep.css'

interface EventFinishStepProps {
  /** The event's path, for sharing. */
  path: string
  /** Where "View Event" leads. Defaults to `path`. */
  to?: string
  children?: ReactNode
}

/** Confirms that an event was published, and shows its link. */
export function EventFinishStep({ path, to = path, children }: EventFinishStepProps) {
  const { t } = useTranslation()
  const { closeModal } = useModal()
  return (
    <section className="event-group-finish-step">
      <LottieAnimation lottieData={CHECKBOX_ANIMATION} width={110} height={110} customStyle={{ opacity: 1 }} loop={false} />
      <h2>{t('common:success', 'Success!')}</h2>
      <p>{t('common:your_event_has_been_published', 'Your event has been published.')}</p>
      <CopyableText text={getShareUrl(path)} />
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
