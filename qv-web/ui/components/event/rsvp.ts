import { EventRSVP, GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import type { MenuItem } from '../../dsc/menu/menuItem'

type Translate = (key: string, english: string) => string

interface Answer {
  status: EventRSVP
  /** The value that older clients sent. */
  legacyStatus: EventRSVP
  label(t: Translate): string
  isPositive: boolean
  action: GroupAction
}

const ANSWERS: Answer[] = [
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

const findAnswer = (given: Status) => ANSWERS.find(({ status, legacyStatus }) => given === status || given === legacyStatus)

export const getRsvpLabel = (status: Status, t: Translate) => findAnswer(status)?.label(t) ?? t('common:golbal.rsvp.rsvp', 'RSVP')
export const isPositiveRsvp = (status: Status) => findAnswer(status)?.isPositive === true
export const isNegativeRsvp = (status: Status) => findAnswer(status)?.isPositive === false
export const getGroupActionForRsvp = (status: Status) => findAnswer(status)?.action

/** The RSVP options. If `allowed` is given, only those with an allowed action, and the current one. */
export const getRsvpMenuItems = (
  given: Status,
  choose: (status: EventRSVP) => void,
  t: Translate,
  allowed?: readonly GroupAction[] | null,
): MenuItem[] =>
  ANSWERS.filter((answer) => !allowed || allowed.includes(answer.action) || findAnswer(given) === answer).map((answer, index) => ({
    id: index + 1,
    title: answer.label(t),
    onClick: () => choose(answer.status),
    selected: findAnswer(given) === answer,
  }))

interface AttendedCard {
  eventAttendance?: { status?: Status; user?: { _id: string } | null }[] | null
}

export const getCardRsvpStatus = ({ eventAttendance }: AttendedCard, user: { _id: string } | null | undefined): EventRSVP =>
  eventAttendance?.find((entry) => user && entry.user?._id === user._id)?.status ?? EventRSVP.NoResponse
