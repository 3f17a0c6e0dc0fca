import { logger } from './logger'

const log = logger('events')

export interface TrackedEvent {
  type: string
  [field: string]: unknown
}

const trackEvent = (event: TrackedEvent) => log.debug(event.type, event)

/** Records what people do on the learning screens. Nothing reads it yet but the log. */
export const useTrackEvent = () => ({ trackEvent })
