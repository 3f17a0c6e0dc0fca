import { EventRSVP, GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { linkTarget } from '../../dsc/link/linkTarget'
import type { MenuItem } from '../../dsc/menu/menuItem'

type Translate = (key: string, english: string) => string

interface RsvpOption {
  status: EventRSVP
  /** The value that older clients sent. */
  legacyStatus: EventRSVP
  label(t: Translate): string
  isPositive: boolean
  action: GroupAction
}

const RSVP_OPTIONS: RsvpOption[] = [
  {
    status: EventRSVP.Going,
    legacyStatus: EventRSVP.YesAttending,
    label: (t) => t('common:golbal.rsvp.going', 'Going'),
    isPositive: true,
    action: GroupAction.JoinGroup,
  },
  {
    status: EventRSVP.Interested,
    legacyStatus: EventRSVP.MaybeAttending,
    label: (t) => t('common:golbal.rsvp.interested', 'Interested'),
    isPositive: true,
    action: GroupAction.ExpressInterest,
  },
  {
    status: EventRSVP.NotGoing,
    legacyStatus: EventRSVP.NotAttending,
    label: (t) => t('common:golbal.rsvp.not_going', 'Not Going'),
    isPositive: false,
    action: GroupAction.RespondNotGoing,
  },
]

type Status = EventRSVP | null | undefined

const findOption = (current: Status) => RSVP_OPTIONS.find(({ status, legacyStatus }) => current === status || current === legacyStatus)

export const getRsvpLabel = (status: Status, t: Translate) => findOption(status)?.label(t) ?? t('common:golbal.rsvp.rsvp', 'RSVP')
export const isPositiveRsvp = (status: Status) => findOption(status)?.isPositive === true
export const isNegativeRsvp = (status: Status) => findOption(status)?.isPositive === false
export const getGroupActionForRsvp = (status: Status) => findOption(status)?.action

/** The menu to answer an invitation. If `allowed` is given, it only contains allowed answers and the current one. */
export const getRsvpMenuItems = (
  current: Status,
  choose: (status: EventRSVP) => void,
  t: Translate,
  allowed?: readonly GroupAction[] | null,
): MenuItem[] =>
  RSVP_OPTIONS.filter((option) => !allowed || allowed.includes(option.action) || findOption(current) === option).map((option, index) => ({
    id: index + 1,
    title: option.label(t),
    onClick: () => choose(option.status),
    selected: findOption(current) === option,
  }))

interface AnnouncedCard {
  eventSettings?: { rsvpLink?: string | null } | null
  eventOverviewDetails?: { rsvpLink?: string | null } | null
}

/**
 * The external page for RSVPs. A text such as "Call 555 1234" or "none" isn't one: its button would lead nowhere, so people answer here
 * instead.
 */
export const getRsvpLink = ({ eventSettings, eventOverviewDetails }: AnnouncedCard) =>
  [eventSettings?.rsvpLink, eventOverviewDetails?.rsvpLink].find((link) => link && /[.:]|^\//.test(link) && linkTarget(link))

interface AttendedCard {
  eventAttendance?: { status?: Status; user?: { _id: string } | null }[] | null
}

export const getCardRsvpStatus = ({ eventAttendance }: AttendedCard, user: { _id: string } | null | undefined): EventRSVP =>
  eventAttendance?.find((entry) => user && entry.user?._id === user._id)?.status ?? EventRSVP.NoResponse
