import { GetTaskHistory } from 'qv-core/graphql/card/generated/queries'
import { CenterModalHeaderFooter } from '../../dsc/overlay/CenterModalHeaderFooter'
import { PagedList, usePagedList } from '../generic/PagedList'
import { PledgeHistoryItem } from './PledgeHistoryItem'
import type { ReportedTask } from './usePledgeReport'
import { usePledgeText } from './usePledgeText'

interface PledgeHistoryProps extends ReportedTask {
  /** Replaces the usual title. */
  title?: string
}

/** All times that the user has done a task, latest first. */
export function PledgeHistory({ title, ...task }: PledgeHistoryProps) {
  const { card, pledge } = task
  const text = usePledgeText(card.whitelabelVerbage)
  const list = usePagedList({
    query: GetTaskHistory,
    variables: { type: 'PaginatedTaskCompletion', cardId: card._id, pledgeKeyId: pledge._id },
    getPage: ({ getTaskHistory }) => getTaskHistory,
  })
  return (
    <CenterModalHeaderFooter
      className="pledge-history"
      title={title ?? text('pledge_history_title', 'What you have done')}
      subtitle={pledge.label}
    >
      <PagedList list={list} empty={{ declaration: text('empty_history', 'Nothing here yet') }}>
        {(entries) => (
          <ul>
            {entries.map((entry) => (
              <PledgeHistoryItem key={entry._id} entry={entry} task={task} />
            ))}
          </ul>
        )}
      </PagedList>
    </CenterModalHeaderFooter>
  )
}
