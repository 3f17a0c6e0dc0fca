import { cssUrl } from 'qv-core/config/urls'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Picture } from '../../../dsc/image/Picture'
import './StoryPlayer.css'

interface StoryPlayerProps {
  pictures: readonly string[]
  /** Called after the last picture. Without it, the last picture stays. */
  onEnd?(): void
}

/** A slide show that moves on every 15 seconds. */
export function StoryPlayer({ pictures, onEnd }: StoryPlayerProps) {
  const { t } = useTranslation()
  const [current, setCurrent] = useState(0)
  const isLast = current >= pictures.length - 1
  const showNext = () => (isLast ? onEnd?.() : setCurrent(current + 1))
  return (
    <section className="story-player">
      {pictures[current] && <div className="story-ground" style={{ backgroundImage: cssUrl(pictures[current]) }} />}
      <Picture url={pictures[current]} disableLink />
      <div className="story-bars" aria-hidden="true">
        {pictures.map((url, index) => (
          <span key={url} className={index < current ? 'seen' : index === current ? 'current' : undefined} onAnimationEnd={showNext} />
        ))}
      </div>
      <p role="status" className="out-of-sight">
        {`${Math.min(current + 1, pictures.length)} ${t('common:global.prepositions.of', 'of')} ${pictures.length}`}
      </p>
      <button
        type="button"
        data-repeatable
        className="story-back"
        aria-label={t('common:previous', 'Previous')}
        onClick={() => setCurrent(Math.max(current - 1, 0))}
      />
      <button type="button" data-repeatable className="story-next" aria-label={t('common:next', 'Next')} onClick={showNext} />
    </section>
  )
}
