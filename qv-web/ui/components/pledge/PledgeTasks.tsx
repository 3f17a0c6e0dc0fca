import './PledgeCard.css'
import { PledgeTask } from './PledgeTask'
import { getShownTasks, type TaskCard } from './pledge'

interface PledgeTasksProps {
  item: TaskCard
  isEditor: boolean
  /** The last report of a task can be taken back where it was made. */
  canTakeBack?: boolean
  cardRefetch(): Promise<unknown>
}

/** The tasks of a card, each with the way to report it. */
export default function PledgeTasks({ item, isEditor, canTakeBack, cardRefetch }: PledgeTasksProps) {
  return (
    <ul className="pledge-tasks">
      {getShownTasks(item, isEditor).map((task) => (
        <PledgeTask key={task.pledge._id} {...task} card={item} canTakeBack={canTakeBack} cardRefetch={cardRefetch} />
      ))}
    </ul>
  )
}
