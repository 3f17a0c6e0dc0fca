import { useTranslation } from 'react-i18next'
import { LocationPinIcon } from '../icons'
import './RadiusMap.css'

/** The scales of the picture: how many miles `MAX_RADIUS` stands for. The smallest scale that the circle fits is used. */
const SCALES = [5, 20, 100, 500]
/** The largest radius in the picture, which is 120 units high. */
const MAX_RADIUS = 54

/** A place with a circle to scale, without a map. */
export function RadiusMapFallback({ name, miles }: { name: string; miles: number }) {
  const { t } = useTranslation()
  const scale = SCALES.find((each) => miles <= each) ?? miles
  return (
    <figure className="radius-map plain-map">
      <svg viewBox="-60 -60 120 120" aria-hidden="true">
        <circle r={(miles / scale) * MAX_RADIUS} />
      </svg>
      <small>
        {scale * 0.4} {t('common:miles', 'Miles')}
      </small>
      <figcaption dir="auto">
        <LocationPinIcon />
        {name}
      </figcaption>
    </figure>
  )
}
