import { createRefsByIndex, useSections } from 'qv-core/utilities/sections'
import { useEffect, useMemo, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ChevronLeftIcon, ChevronRightIcon } from '../../../dsc/icons'
import { Picture } from '../../../dsc/image/Picture'
import './ImageSlider.css'

interface ImageSliderProps {
  images: readonly { url: string }[]
  containerClass?: string
  disableExternalLink?: boolean
  onLoad?(): void
}

/** Pictures in a row that moves sideways. */
export function ImageSlider({ images, containerClass = '', disableExternalLink, onLoad }: ImageSliderProps) {
  const { t } = useTranslation()
  const row = useRef<HTMLDivElement>(null)
  const refs = useMemo(() => createRefsByIndex<HTMLDivElement>(images), [images])
  const { on, scrollTo } = useSections(refs, { threshold: 0.6 })
  const visible = images.findIndex((_, index) => on[index])
  // Between two pictures none is the current one.
  const [current, setCurrent] = useState(0)
  useEffect(() => {
    if (visible >= 0) setCurrent(visible)
  }, [visible])

  const show = (index: number) => scrollTo[index]?.(true, { block: 'nearest', inline: 'start' })
  return (
    <section className={`image-slider ${containerClass}`.trimEnd()}>
      <div ref={row} className="image-slider-row">
        {images.map(({ url }, index) => (
          <div key={url} ref={refs[index]}>
            <Picture
              url={url}
              alt={t('common:picture_number', 'Picture {{number}}', { number: index + 1 })}
              disableLink={disableExternalLink}
              onLoad={index === 0 ? onLoad : undefined}
            />
          </div>
        ))}
      </div>
      {current > 0 && (
        <button
          type="button"
          className="image-slider-arrow previous"
          aria-label={t('common:previous', 'Previous')}
          onClick={() => show(current - 1)}
        >
          <ChevronLeftIcon />
        </button>
      )}
      {current < images.length - 1 && (
        <button type="button" className="image-slider-arrow next" aria-label={t('common:next', 'Next')} onClick={() => show(current + 1)}>
          <ChevronRightIcon />
        </button>
      )}
      <div className="image-slider-dots">
        {images.map(({ url }, index) => (
          <button
            key={url}
            type="button"
            tabIndex={-1}
            aria-hidden="true"
            className={index === current ? 'active' : undefined}
            onClick={() => show(index)}
          />
        ))}
      </div>
    </section>
  )
}
