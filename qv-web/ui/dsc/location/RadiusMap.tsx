import { getGoogleConfig } from 'qv-core/config/brandedConfig'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useGoogleMaps } from './GoogleMapsProvider'
import type { LatLong } from './locationValue'
import { RadiusMapFallback } from './RadiusMapFallback'
import './RadiusMap.css'

const METRES = 1609.344

interface RadiusMapProps {
  center: LatLong
  /** The place's name. */
  name: string
  miles: number
  /** Called when the marker was moved. */
  onMove(point: LatLong): void
}

/** A place and the distance around it, on a map if the maps service has an API key. */
export const RadiusMap = (props: RadiusMapProps) =>
  getGoogleConfig().Maps_API_Key ? <ServiceMap {...props} /> : <RadiusMapFallback {...props} />

function ServiceMap({ center: { latitude, longitude }, miles, onMove }: RadiusMapProps) {
  const { maps } = useGoogleMaps()
  const element = useRef<HTMLDivElement>(null)
  const [show, setShow] = useState<(center: { lat: number; lng: number }, metres: number) => void>()
  const move = useEffectEvent(onMove)

  useEffect(() => {
    if (!maps?.Map || !maps.Marker || !maps.Circle || !element.current) return
    const color = getComputedStyle(element.current).color
    const map = new maps.Map(element.current, { zoom: 6, fullscreenControl: false })
    const marker = new maps.Marker({ map, draggable: true })
    const circle = new maps.Circle({ map, strokeWeight: 1, strokeColor: color, fillColor: color })
    marker.addListener('drag', ({ latLng }) => circle.setCenter(latLng.toJSON()))
    marker.addListener('dragend', ({ latLng }) => {
      const { lat, lng } = latLng.toJSON()
      move({ latitude: lat, longitude: lng })
    })
    setShow(() => (center: { lat: number; lng: number }, metres: number) => {
      marker.setPosition(center)
      circle.setCenter(center)
      circle.setRadius(metres)
      map.fitBounds(circle.getBounds())
    })
  }, [maps])
  useEffect(() => show?.({ lat: latitude, lng: longitude }, miles * METRES), [show, latitude, longitude, miles])

  return maps?.Map ? <div ref={element} data-repeatable className="radius-map" /> : null
}
