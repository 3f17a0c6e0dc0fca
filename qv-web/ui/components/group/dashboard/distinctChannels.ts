import { CARD_EVENT, CARD_MOBILIZATION, CARD_PLEDGE, CARD_VOLUNTEER } from '../../card/cardTypes'

/** The channel in which a group collects its cards of one type. */
export const DISTINCT_CHANNELS = {
  [CARD_MOBILIZATION]: 'DISTINCT_JOBS',
  [CARD_VOLUNTEER]: 'DISTINCT_VOLUNTEER',
  [CARD_PLEDGE]: 'DISTINCT_ACTION_CAMPAIGNS',
  [CARD_EVENT]: 'DISTINCT_EVENTS',
} as const

export type DistinctChannelCard = keyof typeof DISTINCT_CHANNELS

export const DISTINCT_TYPES = Object.keys(DISTINCT_CHANNELS) as DistinctChannelCard[]
