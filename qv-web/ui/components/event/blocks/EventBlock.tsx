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
  /** What administrators press to change it, and the step of the form that it opens. */
  editTitle: string
  step: EventGroupStep
  /** Then only those see the block who can fill it. */
  isEmpty?(group: EventGroup): boolean
  children(group: EventGroup, details: NonNullable<EventGroup['eventOverviewDetails']>): ReactNode
}

/** One side of an event group, wherever it is shown. Other groups have none. */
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
