import { useTranslation } from 'react-i18next'
import { LocationPinIcon } from '../icons'
import './RadiusMap.css'

/** How far the picture reaches from its middle, in miles. The circle grows until the next one holds it. */
const SCALES = [5, 20, 100, 500]
/** Of 120, which are as high as the picture. */
const HALF = 54

/** A place and the circle around it, to scale, where nobody draws the land. */
export function RadiusMapFallback({ name, miles }: { name: string; miles: number }) {
  const { t } = useTranslation()
  const reach = SCALES.find((each) => miles <= each) ?? miles
  return (
    <figure className="radius-map plain-map">
      <svg viewBox="-60 -60 120 120" aria-hidden="true">
        <circle r={(miles / reach) * HALF} />
      </svg>
      <small>
        {reach * 0.4} {t('common:miles', 'Miles')}
      </small>
      <figcaption dir="auto">
        <LocationPinIcon />
        {name}
      </figcaption>
    </figure>
  )
}
