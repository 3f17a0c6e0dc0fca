import { logger } from './logger'

const log = logger('events')

export interface TrackedEvent {
  type: string
  [field: string]: unknown
}

const trackEvent = (event: TrackedEvent) => log.debug(event.type, event)

/** Tracks events on the learning screens. They are only written to the log so far. */
export const useTrackEvent = () => ({ trackEvent })
