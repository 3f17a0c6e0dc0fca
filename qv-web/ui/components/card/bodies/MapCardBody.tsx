import { logger } from 'qv-core/services/logger'
import { showDemonstrationMap } from 'qv-core/services/places/demonstrationMap'
import { useEffect, useRef } from 'react'
import { LocationPinIcon } from '../../../dsc/icons'
import './MapCardBody.css'

const log = logger('MapCardBody')

/** A fixed demonstration map. It shows a pin until it has loaded, or if it fails to load. */
export default function MapCardBody() {
  const block = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const map = showDemonstrationMap(block.current!)
    map.catch((error) => log.warn(error))
    return () => {
      map.then((remove) => remove()).catch(() => undefined)
    }
  }, [])
  return (
    <div className="qx-esri-map-card">
      <LocationPinIcon size={40} />
      <div ref={block} />
    </div>
  )
}
