import { useGetEventGroupQuery } from 'qv-core/graphql/user/generated/queries'
import type { ReactNode } from 'react'
import { Button } from '../../../dsc/button/Button'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { isEventGroup } from '../../group/group'
import type { EventGroup } from '../EventGroupSummary'
import type { EventGroupStep } from '../screens'
import { useEditEventGroupForm } from '../useEditEventGroupForm'
import './EventBlock.css'
import '../eventText.css'

export interface BlockProps {
  groupId: string
}

interface EventBlockProps extends BlockProps {
  title: string
  /** Label of the admins' edit button, which opens the form at `step`. */
  editTitle: string
  step: EventGroupStep
  /** An empty block is only shown to admins. */
  isEmpty?(group: EventGroup): boolean
  children(group: EventGroup, details: NonNullable<EventGroup['eventOverviewDetails']>): ReactNode
}

/** One section of an event group. Renders nothing for other groups. */
export function EventBlock({ groupId, title, editTitle, step, isEmpty, children }: EventBlockProps) {
  const { data, loading, error, refetch } = useGetEventGroupQuery({ variables: { _id: groupId }, skip: !groupId })
  const { openEditEventGroupForm } = useEditEventGroupForm()
  const group = data?.groupById
  if (!group && loading) return <LoadingIndicator shape="rows" />
  if (!group && error) return <LoadFailure error={error} retry={refetch} />
  if (!isEventGroup(group) || !group?.eventOverviewDetails) return null

  const isAdmin = group.currentUserIsDirectAdmin || group.currentUserIsAdmin
  if (!isAdmin && isEmpty?.(group)) return null
  return (
    <section className="event-block">
      <header>
        <h2>{title}</h2>
        {isAdmin && (
          <Button variant="quiet" size="small" onClick={() => openEditEventGroupForm(step, group)}>
            {editTitle}
          </Button>
        )}
      </header>
      {children(group, group.eventOverviewDetails)}
    </section>
  )
}
