import { formatCount } from 'qv-core/utilities/numbers'
import type { PledgeCard } from './analyticsViews'
import { ChoicePicker } from './ChoicePicker'

export type PledgeTask = NonNullable<NonNullable<PledgeCard['pledgeItems']>['pledges']>[number]

interface PledgeKeySelectorProps {
  pledgeCard?: Pick<PledgeCard, 'pledgeItems'>
  taskSelected?: PledgeTask
  setKeyId(id: string): void
}

/** Selects the pledge to which the numbers refer. */
export function PledgeKeySelector({ pledgeCard, taskSelected, setKeyId }: PledgeKeySelectorProps) {
  const pledges = pledgeCard?.pledgeItems?.pledges
  if (!pledges?.length || !taskSelected) return null
  return (
    <ChoicePicker
      title="Pledge"
      value={taskSelected._id}
      options={pledges.map(({ _id, label }) => ({ value: _id, text: label ?? '' }))}
      onChange={setKeyId}
    >
      <strong>{formatCount(taskSelected.totalPledges)}</strong> {taskSelected.label}
    </ChoicePicker>
  )
}
