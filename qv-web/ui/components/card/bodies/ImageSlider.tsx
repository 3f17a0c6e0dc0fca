import { createRefsByIndex, useSections } from 'qv-core/utilities/sections'
import { type SyntheticEvent, useEffect, useMemo, useReducer, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ChevronLeftIcon, ChevronRightIcon } from '../../../dsc/icons'
import { Picture } from '../../../dsc/image/Picture'
import './ImageSlider.css'
import { getAspectRatio, rememberAspectRatio } from './aspectRatios'

/** The aspect ratio of the frame: that of the first picture, limited to between 4 : 5 and 2 : 1, so that the other pictures fit too. */
const frameRatioFor = (ratio = 3 / 2) => Math.min(Math.max(ratio, 4 / 5), 2)

/** Whether cropping to the frame would remove too much of the picture. If so, it is shown in full. */
const isCroppedTooMuch = (frame: number, ratio = frame) => Math.max(ratio / frame, frame / ratio) > 1.2

interface ImageSliderProps {
  images: readonly { url: string }[]
  containerClass?: string
  disableExternalLink?: boolean
  onLoad?(): void
}

/** A carousel of pictures, in the aspect ratio of the first one. */
export function ImageSlider({ images, containerClass = '', disableExternalLink, onLoad }: ImageSliderProps) {
  const { t } = useTranslation()
  const row = useRef<HTMLDivElement>(null)
  const refs = useMemo(() => createRefsByIndex<HTMLDivElement>(images), [images])
  const { on, scrollTo } = useSections(refs, { threshold: 0.6 })
  const visible = images.findIndex((_, index) => on[index])
  // Keep the last picture as the current one while scrolling between two.
  const [current, setCurrent] = useState(0)
  useEffect(() => {
    if (visible >= 0) setCurrent(visible)
  }, [visible])

  const [, redraw] = useReducer((count: number) => count + 1, 0)
  const frame = frameRatioFor(getAspectRatio(images[0]?.url))
  function handleLoad(event: SyntheticEvent, url: string) {
    rememberAspectRatio(event, url)
    redraw()
  }

  const show = (index: number) => scrollTo[index]?.(true, { block: 'nearest', inline: 'start' })
  return (
    <section className={`image-slider ${containerClass}`.trimEnd()}>
      <div ref={row} className="image-slider-row">
        {images.map(({ url }, index) => (
          <div
            key={url}
            ref={refs[index]}
            className={isCroppedTooMuch(frame, getAspectRatio(url)) ? 'whole' : undefined}
            style={{ aspectRatio: frame }}
            onLoadCapture={(event) => handleLoad(event, url)}
          >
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
          data-repeatable
          className="image-slider-arrow previous"
          aria-label={t('common:previous', 'Previous')}
          onClick={() => show(current - 1)}
        >
          <ChevronLeftIcon />
        </button>
      )}
      {current < images.length - 1 && (
        <button
          type="button"
          data-repeatable
          className="image-slider-arrow next"
          aria-label={t('common:next', 'Next')}
          onClick={() => show(current + 1)}
        >
          <ChevronRightIcon />
        </button>
      )}
      {images.length > 1 && (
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
      )}
    </section>
  )
}
