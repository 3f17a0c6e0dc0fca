import { EventLocationType } from 'qv-core/graphql/generated/schemaTypes'

/** The types of event that a deployment can enable. */
export const EVENT_TYPES = { EVENT_GROUP: 'event-group', EVENT_LISTING: 'event-listing' } as const

/** The names that the event forms use for `EventLocationType`. */
export const LocationType = {
  virtual: EventLocationType.Virtual,
  inPerson: EventLocationType.InPerson,
  both: EventLocationType.VirtualAndInPerson,
} as const

/** Which section of a group a dynamic card shows. */
export const GroupCardSubtype = {
  GroupInfoCard: 'Group Info Card',
  GroupShoppingCard: 'Group Shopping Cart',
  GroupSurveySummary: 'Group Survey Summary',
  GroupSponsorsCard: 'Group Sponsors',
  GroupItinerary: 'Group Itinerary',
  GroupSpeakers: 'Group Speakers',
} as const

export const isVirtual = (type: EventLocationType | null | undefined) => type === LocationType.virtual || type === LocationType.both
export const isInPerson = (type: EventLocationType | null | undefined) => type === LocationType.inPerson || type === LocationType.both

export interface DateRange {
  startDate?: string | null
  endDate?: string | null
}

/** The time of an event listing, an event group or a session. */
export interface EventTime {
  /** Whole days in UTC. Only the first range is shown. */
  dates?: DateRange[] | null
  /** The instants of the first start and the last end. Only their time of day is shown, as the days are in `dates`. */
  startTime?: string | null
  endTime?: string | null
  timeZone?: { name?: string | null } | null
  displayStartTime?: boolean | null
  displayEndTime?: boolean | null
}
