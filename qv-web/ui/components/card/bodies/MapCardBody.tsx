import { logger } from 'qv-core/services/logger'
import { showDemonstrationMap } from 'qv-core/services/places/demonstrationMap'
import { useEffect, useRef } from 'react'
import { LocationPinIcon } from '../../../dsc/icons'
import './MapCardBody.css'

const log = logger('MapCardBody')

/** The same map for every card; a pin stands there until it has loaded, and when it can't. */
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
