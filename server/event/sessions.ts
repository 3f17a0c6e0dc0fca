import type { EventSettingsInput, GeoPoint, Place, TimeAndPlaceSettingsInput } from 'qv-core/graphql/generated/schemaTypes'
import { getEventDays, getEventEnd } from 'qv-core/rules/eventEnd'
import { type AllFields, fromRecord, type Resolvers } from '../api/context'
import { resolveAlias } from '../card/alias'
import { withoutNulls } from '../input/withoutNulls'
import { keysOf, SESSION_VISIBILITY } from '../permissions'
import { withIds } from '../store/collection'
import type { StoredSession } from '../store/records'

const isPlainPoint = (value: object): value is { latitude: number; longitude: number } =>
  'latitude' in value && 'longitude' in value && typeof value.latitude === 'number' && typeof value.longitude === 'number'

/** Converts every latitude and longitude in the input to a GeoJSON point. */
export function withPoints<Value>(input: unknown): Value {
  if (!input || typeof input !== 'object') return input as Value
  if (Array.isArray(input)) return input.map(withPoints) as Value
  if (isPlainPoint(input)) return { type: 'Point', coordinates: [input.longitude, input.latitude] } satisfies GeoPoint as Value
  return Object.fromEntries(Object.entries(input).map(([name, value]) => [name, withPoints(value)])) as Value
}

const withSponsorIds = ({ tiers, ...settings }: NonNullable<StoredSession['sponsorSettings']>) => ({
  ...settings,
  tiers: withIds(tiers)?.map(({ sponsors, ...tier }) => ({ ...tier, sponsors: withIds(sponsors) })),
})

/** The session to store. Fields that weren't sent don't change. */
export function toStoredSession(
  sent: TimeAndPlaceSettingsInput | EventSettingsInput | null | undefined,
  before?: StoredSession | null,
): StoredSession | null | undefined {
  if (!sent) return sent
  const session = { ...before, ...withPoints<StoredSession>(withoutNulls(sent)) }
  const place = session.eventLocationSettings
  return {
    ...session,
    // Without `eventLocationSettings`, the client would treat the event as one from before events had locations. The form still sends the
    // address of an event that has moved online. It may be somebody's home.
    eventLocationSettings: place?.type === 'virtual' ? { ...place, venue: null } : (place ?? {}),
    ...(session.sponsorSettings && { sponsorSettings: withSponsorIds(session.sponsorSettings) }),
  }
}

const DAY = 24 * 60 * 60 * 1000

/** The start and end in ms, or undefined without a date. */
export function spanOf(event: StoredSession): { start: number; end: number } | undefined {
  const days = getEventDays(event)
  const start = event.startTime ? Date.parse(event.startTime) : Math.min(...days)
  const end = getEventEnd(event) ?? Math.max(...days) + DAY
  return Number.isFinite(start) ? { start, end: Number.isFinite(end) ? Math.max(start, end) : start } : undefined
}

/** "Saturday, March 1, 2025 at 5:00 PM EST", in the event's time zone. */
export function formatStart(event: StoredSession | null | undefined) {
  if (!event?.startTime) return undefined
  const day = { weekday: 'long', year: 'numeric', month: 'long', day: 'numeric' } as const
  const time = { hour: 'numeric', minute: '2-digit', timeZoneName: 'short' } as const
  const format = event.displayStartTime === false ? day : { ...day, ...time }
  const start = new Date(event.startTime)
  try {
    return start.toLocaleString('en', { ...format, timeZone: event.timeZone?.name ?? undefined })
  } catch {
    // Earlier releases stored "Etc/Unknown" if the organizer's browser couldn't determine its time zone.
    return start.toLocaleString('en', { ...format, timeZone: 'UTC' })
  }
}

const radians = (degrees: number) => (degrees * Math.PI) / 180

/** The distance in a straight line. */
export function milesBetween(one: GeoPoint, other: GeoPoint): number {
  const [[x1, y1], [x2, y2]] = [one, other].map(({ coordinates }) => (coordinates ?? []).map(radians))
  const haversine = Math.sin((y2 - y1) / 2) ** 2 + Math.cos(y1) * Math.cos(y2) * Math.sin((x2 - x1) / 2) ** 2
  return 2 * 3959 * Math.asin(Math.sqrt(haversine))
}

export const locationOf = ({ eventLocationSettings, location }: StoredSession): Place | null | undefined =>
  eventLocationSettings?.venue?.location ?? eventLocationSettings?.location ?? location

export const sessionResolvers: Resolvers = {
  TimeAndPlaceSettings: fromRecord(keysOf(SESSION_VISIBILITY)) satisfies AllFields<'TimeAndPlaceSettings'>,
  SpeakerSettings: {
    aliases: ({ aliases }: NonNullable<StoredSession['speakerSettings']>, _, { viewer }) =>
      (aliases ?? []).map((alias) => resolveAlias(viewer, alias)),
  },
}
