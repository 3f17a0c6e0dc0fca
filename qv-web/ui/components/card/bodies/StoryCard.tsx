import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Picture } from '../../../dsc/image/Picture'
import type { ContentCard } from '../contentCard'
import './StoryCard.css'

/** Pictures that follow each other by themselves, a quarter of a minute each. */
export default function StoryCard({ card }: { card: ContentCard }) {
  const { t } = useTranslation()
  const [current, setCurrent] = useState(0)
  const pictures = (card.aliases ?? []).flatMap((alias) => ('url' in alias && alias.url ? [alias.url] : []))
  if (pictures.length === 0) return null
  const show = (index: number) => setCurrent(Math.min(Math.max(index, 0), pictures.length - 1))
  return (
    <section className="story-card-display">
      <Picture url={pictures[current]} disableLink />
      <div className="story-bars" aria-hidden="true">
        {pictures.map((url, index) => (
          <span
            key={url}
            className={index < current ? 'seen' : index === current ? 'current' : undefined}
            onAnimationEnd={() => show(current + 1)}
          />
        ))}
      </div>
      <button type="button" aria-label={t('common:previous', 'Previous')} onClick={() => show(current - 1)} />
      <button type="button" aria-label={t('common:next', 'Next')} onClick={() => show(current + 1)} />
    </section>
  )
}
