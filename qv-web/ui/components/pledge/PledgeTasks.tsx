import './PledgeCard.css'
import { PledgeTask } from './PledgeTask'
import { getShownTasks, type TaskCard } from './pledge'

interface PledgeTasksProps {
  item: TaskCard
  isEditor: boolean
  cardRefetch(): Promise<unknown>
}

/** The tasks of a card, each with the way to report it. */
export default function PledgeTasks({ item, isEditor, cardRefetch }: PledgeTasksProps) {
  return (
    <ul>
      {getShownTasks(item, isEditor).map((task) => (
        <PledgeTask key={task.pledge._id} {...task} card={item} cardRefetch={cardRefetch} />
      ))}
    </ul>
  )
}
