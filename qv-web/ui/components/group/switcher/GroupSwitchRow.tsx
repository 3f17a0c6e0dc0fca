import { useCurrentUser } from 'qv-core/client/currentUser'
import { formatDate } from 'qv-core/utilities/formatDate'
import { truncate } from 'qv-core/utilities/text'
import { use } from 'react'
import { useTranslation } from 'react-i18next'
import { useLocation } from 'react-router'
import { CheckmarkIcon } from '../../../dsc/icons'
import { Row, RowButton } from '../../../dsc/list/Row'
import { DisplayCalendarWidget } from '../../event/DisplayCalendarWidget'
import { formatEventDateTimeLabel } from '../../event/eventDates'
import { type Group, isEventGroup, isNetworkRoot } from '../group'
import { memberNoun } from '../header/memberNoun'
import { newItems } from '../header/newItems'
import { GroupsFilterStateContext } from './GroupsFilterProvider'

const BIO_LENGTH = 35

interface GroupSwitchRowProps {
  group: Group
  freshCount?: number | null
  /** The row selects a group for the filter. */
  isFilter: boolean
  choose(groupId: string): void
}

export function GroupSwitchRow({ group, freshCount, isFilter, choose }: GroupSwitchRowProps) {
  const { t } = useTranslation()
  const isCurrent = useIsCurrent(group, isFilter)
  const { full_name, short_bio, picture } = group.profile ?? {}
  const isEvent = isEventGroup(group)
  const parent = group.parentGroup && !isNetworkRoot(group.parentGroup) ? group.parentGroup : undefined
  return (
    <Row
      element="li"
      avatar={{ name: full_name, picture, isPerson: false }}
      end={
        <>
          {isEvent && <DisplayCalendarWidget dates={group.eventOverviewDetails?.dates} />}
          {isCurrent && <CheckmarkIcon />}
        </>
      }
    >
      {isEvent && <small>{getEventDate(group)}</small>}
      <RowButton aria-current={isCurrent || undefined} onClick={() => choose(group._id)}>
        {full_name}
      </RowButton>
      {!isNetworkRoot(group) && (
        <small>
          {group.totalMembers ?? 0} {memberNoun(group, t)}
          {freshCount ? <span className="group-switch-news">{newItems(freshCount, t)}</span> : null}
        </small>
      )}
      {!isEvent && short_bio && <small>{truncate(short_bio, BIO_LENGTH)}</small>}
      {parent && !isFilter && (
        <button type="button" className="group-switch-parent" onClick={() => choose(parent._id)}>
          {t('common:global.preposition.in', 'in')} {parent.profile?.full_name}
        </button>
      )}
    </Row>
  )
}

/** Whether the group is selected for the filter, or open. */
function useIsCurrent({ _id }: Group, isFilter: boolean) {
  const { pathname } = useLocation()
  const { currentUser } = useCurrentUser()
  const { groupState } = use(GroupsFilterStateContext)
  if (isFilter) return groupState.groupsFilter.includes(_id)
  return pathname.includes(_id) || (pathname.includes('dashboard') && currentUser?.activeGroup?._id === _id)
}

function getEventDate({ eventOverviewDetails, timeAndPlaceSettings }: Group) {
  if (eventOverviewDetails) return formatEventDateTimeLabel(eventOverviewDetails)
  const first = timeAndPlaceSettings?.[0]
  return first?.date && `${formatDate(first.date, 'ddd, MMM Do')} AT ${formatDate(first.startTime, 'h:mm A z')}`
}
